#include "game/data/colors/CieDe2000Comparison.h"
#include <cmath>
#include <numbers>

static constexpr double White[] = {95.047, 100, 108.883}; // X, Y and Z
static constexpr double Epsilon = 0.008856, Kappa = 903.3;
static constexpr double InRadians = std::numbers::pi / 180;

static double Linear(double channel) {
    return 100 * (channel > 0.04045 ? std::pow((channel + 0.055) / 1.055, 2.4) : channel / 12.92);
}

static double Lightness(double share) {
    return share > Epsilon ? std::cbrt(share) : (Kappa * share + 16) / 116;
}

CieDe2000Comparison::Lab CieDe2000Comparison::RGBtoLAB(const Color& color) {
    double r = Linear(color.r), g = Linear(color.g), b = Linear(color.b);
    double x = Lightness((0.4124 * r + 0.3576 * g + 0.1805 * b) / White[0]);
    double y = Lightness((0.2126 * r + 0.7152 * g + 0.0722 * b) / White[1]);
    double z = Lightness((0.0193 * r + 0.1192 * g + 0.9505 * b) / White[2]);
    return {std::max(0.0, 116 * y - 16), 500 * (x - y), 200 * (y - z)};
}

// Degrees, 0 to 360.
static double Hue(double a, double b) {
    double hue = std::atan2(b, a) / InRadians;
    return hue < 0 ? hue + 360 : hue;
}

static double Saturation(double chroma) {
    double power = std::pow(chroma, 7);
    return std::sqrt(power / (power + 6103515625.0)); // 25 to the 7th
}

double CieDe2000Comparison::Compare(const Lab& first, const Lab& second) {
    double stretch =
        1.5 - 0.5 * Saturation((std::hypot(first.A, first.B) + std::hypot(second.A, second.B)) / 2);
    double a1 = first.A * stretch, a2 = second.A * stretch;
    double chroma1 = std::hypot(a1, first.B), chroma2 = std::hypot(a2, second.B);
    double hue = 0, hueChange = 0; // of greys: none
    if (chroma1 * chroma2 != 0) {
        double hue1 = Hue(a1, first.B), hue2 = Hue(a2, second.B);
        hue = (hue1 + hue2) / 2;
        hueChange = hue2 - hue1;
        if (std::abs(hueChange) > 180) { // the short way leads over 0
            hueChange += hueChange > 0 ? -360 : 360;
            hue += hue < 180 ? 180 : -180;
        }
    }
    double lightness = (first.L + second.L) / 2 - 50, chroma = (chroma1 + chroma2) / 2;
    double t = 1 - 0.17 * std::cos((hue - 30) * InRadians) + 0.24 * std::cos(2 * hue * InRadians) +
               0.32 * std::cos((3 * hue + 6) * InRadians) - 0.2 * std::cos((4 * hue - 63) * InRadians);
    double byLightness =
        (second.L - first.L) / (1 + 0.015 * lightness * lightness / std::sqrt(20 + lightness * lightness));
    double byChroma = (chroma2 - chroma1) / (1 + 0.045 * chroma);
    double byHue =
        2 * std::sqrt(chroma1 * chroma2) * std::sin(hueChange / 2 * InRadians) / (1 + 0.015 * chroma * t);
    double fromBlue = (hue - 275) / 25;
    double turn = -2 * Saturation(chroma) * std::sin(60 * std::exp(-fromBlue * fromBlue) * InRadians);
    return std::sqrt(byLightness * byLightness + byChroma * byChroma + byHue * byHue +
                     turn * byChroma * byHue);
}

double CieDe2000Comparison::Compare(const Color& first, const Color& second) {
    return Compare(RGBtoLAB(first), RGBtoLAB(second));
}
