#include "services/StandIns.h"
#include "engine/core/Device.h"
#include "engine/files/Folders.h"
#include "services/backend/rules/racing/Races.h"

static StandIns* running;

StandIns::StandIns()
    : content(Folders::BuiltIn()), backend(Folders::Home() / "backend", content),
      web(
          content, Folders::Home() / "backend" / "ghosts", [this] { return backend.world.Now(); },
          [this](auto& player, auto& race, auto& upload) {
              Races::SetGhost(backend.world, player, race, upload);
              backend.world.store.Commit();
          }),
      social(web.Address(WebService::Pictures)), notifications(Folders::Home() / "backend"),
      camera(content, web.recognition, [this] { return World::Day(backend.world.Now()); }) {
    World& world = backend.world;
    world.makeGhostAddress = [this](auto& player, auto& race) { return web.MakeGhostAddress(player, race); };
    world.findGhost = [this](auto& id) { return web.FindGhost(id); };
    world.dropGhost = [this](auto& id) { web.DropGhost(id); };
    world.checkLogin = [this](auto& system, auto& secret) -> std::optional<World::OutsideUser> {
        if (system == "FB" && social.IsToken(secret))
            return World::OutsideUser{social.userId, social.userName};
        if (system == "GY" && games.TakeCode(secret)) return World::OutsideUser{games.userId, games.userName};
        return {};
    };

    world.settings = content.settings;
    const Json& links = content.configuration;
    Json& settings = world.settings["settings"];
    settings["support"] = {{"account_support", links["accountSupport"]},
                           {"transactions_support", links["transactionsSupport"]},
                           {"other_support", links["otherSupport"]}};
    for (const char* environment : {"dev", "prod"})
        settings["backend"]["environments"].Add(
            {{"name", environment},
             {"apiKey", web.ApiKey()},
             {"cdn_url", web.Address(WebService::Files)},
             {"services",
              {{"vehicleScannerV2Url", web.Address(WebService::Recognition)},
               {"vehicleImageStoreUrl", web.Address(WebService::ImageStore)}}}});
    Device::SetReachability(Device::Network::Local); // the true network makes no difference
    running = this;
}

StandIns::~StandIns() { running = nullptr; }

StandIns& StandIns::Running() {
    if (!running) throw Error("the outside services have not been started");
    return *running;
}

void StandIns::SetOffline(bool offline) {
    backend.SetOffline(offline);
    web.SetOffline(offline);
    Device::SetReachability(offline ? Device::Network::None : Device::Network::Local);
}
