using System.Text.Json.Nodes;
using cardGames.collectibles.controllers;
using cardGames.comm;
using common.comm;
using common.ims;
using common.models;
using common.utils;
using LocalServer;
using rummy.comm;
using rummy.models;

namespace Gallery.player;

public sealed class PlayerStoreScene : GalleryScene
{
    private const string Account = """
        {"plr":{"uky":1001,"cBe":62480,"lel":20,"xTd":1100,"xp":640,"coy":"DE","uTe":1,"aSs":1,"dIa":145,"avr":{"n":"Anouk","me":1,"d":"1|1|0||1_hf01|1_ff01|1_of01|||"},
                "gSs":[{"gId":"G","nGs":412},{"gId":"C","nGs":97},{"gId":"T","nGs":33}]},
         "bDa":[{"bTe":1,"cGs":[5000],"iEd":1},{"bTe":12,"nSIl":30600,"cGs":[1000,2000,4000]},{"bTe":16,"cGs":[800],"iEd":1}]}
        """;

    private const string Messages = """
        {"evs":{"1":{"des":[{"id":1,"iZs":["welcome"]}]}},
         "iZMp":{"welcome":{"tId":"PO","acn":{"id":2,"vas":[{"vae":"2","ePId":"4.99_coins_2"}]}},
                 "header":{"lon":"H3","mTe":"B","tId":"BN","acn":{"id":1}},
                 "lobby":{"lon":"L1","mTe":"B","tId":"CO","acn":{"id":7}}}}
        """;

    public override string Name => "Login answer";

    public override void Build(Stage stage)
    {
        var answer = JsonNode.Parse(Account)!.AsObject();
        LoginOffers.AddTo(answer, level: 20, stage.Host.Time.Now);
        Read(answer);
        ReadFeatures(stage.Host.Time.Now);
        var messages = JsonNode.Parse(Messages)!.AsObject();
        messages["iZMp"]!["header"]!["vLt"] = new JsonObject { ["exs"] = stage.Host.Time.Now.AddHours(20).ToUnixTimeSeconds() };
        IMSController.Instance!.ParseIMSData(messages, fireChangeEvent: false);
        stage.Open<PlayerStore>();
        foreach (var tab in new[] { "Lobby", "Missions", "Contests", "Bonuses", "Shop", "Progress", "Messages" })
            stage.Click(tab);
        stage.Click("Win", "Win 500 coins");
    }

    private static void ReadFeatures(DateTimeOffset now)
    {
        var store = RummyModelManager.Instance!;
        var parser = CardGamesCommManager.Parser;
        store.SetQuests(parser.ParseQuestsData(Quests.Running(now)));
        store.SetPiggy(parser.ParseUserPiggyData(PiggyBank.Describe(coins: 34_500)));
        var album = parser.ParseColleciblesActiveAlbums(Albums.List(now))[0];
        parser.ParseColleciblesAlbumData(Albums.Content(now), album);
        CardGamesCollectiblesController.Instance!.albumModel = album;
    }

    private static void Read(JsonObject answer)
    {
        var store = RummyModelManager.Instance!;
        var parser = (RummyModelParser)CommManager.Instance!.GetModelParser();
        store.SetUser(parser.ParseUser(answer["plr"]));
        store.Worlds = [.. parser.ParseLobbyRooms(answer["lby"])];
        store.SetDailyMissions([.. answer.Array("msns").Select(parser.ParseMission).OfType<cardGames.models.Mission>()]);
        parser.ParseContestsLists(store.ContestsLists, answer["cOts"]);
        store.Bonuses = [.. answer.Array("bDa").Select(CardGamesCommManager.Instance!.GetBonusModelParser().ParseBonus).OfType<Bonus>()];
        store.Vouchers.AddRange(parser.ParseVouchersList(answer.Array("vLt")));
        store.SetCashier(parser.ParseCashier(answer["ims"]!["bPe"]));
    }
}
