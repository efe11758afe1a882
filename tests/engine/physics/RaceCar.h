#pragma once

// Built like the race's car, with values of its own: a body box two levels below the root, four wheels.
inline constexpr const char* RaceCarTemplate = R"(<template><object name="Car" pos="0 0.2 0">
    <RigidBody mass="1200" centerOfMass="0 0 0.25"/>
    <object name="Colliders">
        <object name="Body" tag="Player" layer="18"><BoxCollider center="0 0.8 0" size="2.2 1.4 6"/></object>
    </object>
    <object name="FrontLeft" pos="-1 0.2 2"><WheelCollider/></object>
    <object name="FrontRight" pos="1 0.2 2"><WheelCollider/></object>
    <object name="RearLeft" pos="-1 0.2 -2"><WheelCollider/></object>
    <object name="RearRight" pos="1 0.2 -2"><WheelCollider/></object>
</object></template>)";
