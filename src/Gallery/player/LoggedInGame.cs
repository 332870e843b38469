/*
 * Runs a headless game against a local server of its own, with the data of both below one
 * temporary folder. The constructor starts the server and then the game; LogIn signs in, keeps the
 * parts of the answer and then requests quests, piggy bank, album and paytable. Play wraps such
 * work: it counts open requests in a shared counter and runs the game until none is left. The
 * public methods and the constructor go through Apart, and Dispose takes everything down again.
 */
using System.Text.Json.Nodes;
using cardGames.collectibles.controllers;
using cardGames.comm;
using cardGames.models.contests;
using common;
using common.collectibles;
using common.comm;
using common.ims;
using common.utils;
using Engine;
using LocalServer;
using rummy.comm;
using rummy.models;

namespace Gallery.player;

/// <summary>A game without a window and its server. It logs in and asks for what the lobby shows, so that its store is full.</summary>
public sealed class LoggedInGame : IDisposable
{
    private readonly TemporaryFolder folder = new();
    private Server server = null!;
    private HeadlessHost game = null!;
    /// <summary>
    /// Requests still without an answer. Whoever sends one raises it, Take lowers it, and Play ends
    /// at zero.
    /// </summary>
    private int awaited;

    public LoggedInGame() => Apart(() =>
    {
        // The server comes first because the game is started with its address; the data folder is
        // likewise set before the start.
        server = Server.Start(new(Path.Combine(folder.Path, "server"))).GetAwaiter().GetResult();
        game = new HeadlessHost { Now = DateTimeOffset.UtcNow };
        game.Services.Set(DataFolder.In(Path.Combine(folder.Path, "game")));
        SampleGame.Start(game, server: server.Address);
        (Store, Messages, Parser) = (RummyModelManager.Instance, IMSController.Instance, RummyCommManager.Instance.GetRummyModelParser());
    });

    public RummyModelManager Store { get; private set; } = null!;
    public IMSController Messages { get; private set; } = null!;
    public RummyModelParser Parser { get; private set; } = null!;
    public CollectiblesAlbumModel Album { get; private set; } = null!;
    public List<ClaimContestData> Prizes { get; private set; } = [];
    /// <summary>
    /// Tells which way the last LoadPaytable went; false before the first login.
    /// </summary>
    public bool IsPaytableFromDisk { get; private set; }

    /// <summary>The clock by which the answers were read.</summary>
    public DateTime Now => game.Now.LocalDateTime;

    public void LogIn(string device)
    {
        // Logging in has a Play of its own, so its answer is in the Store before the second Play
        // reads the ongoing contests from there.
        Play(() =>
        {
            // Counted by hand, because this callback brings a parsed result and not the JSON that
            // Awaited passes on.
            awaited++;
            RummyCommManager.Instance.Login(new(device, "", StateController.Instance.GetPlatformCode(), 1), (_, result) => Take(() => Keep(result!.Common)), null);
        });
        Play(() =>
        {
            var services = CommManagerJava.Instance;
            services.GetQuests(Awaited(answer => Store.SetQuests(Parser.ParseQuestsData(answer.Member("uQDa")))));
            services.GetPiggy(Awaited(answer => Store.SetPiggy(Parser.ParseUserPiggyData(answer))));
            services.GetActiveAlbums(Awaited(list =>
            {
                CardGamesCollectiblesController.Instance.albumModel = Album = Parser.ParseColleciblesActiveAlbums(list)[0];
                services.GetAlbumData(Album.id, Awaited(content => Parser.ParseColleciblesAlbumData(content, Album)));
            }));
            LoadPaytable(Store.ContestsLists.OngoingContests[0]);
        });
    }

    /// <summary>Runs code of the game until all that it has asked for is there.</summary>
    public void Play(Action action) => Apart(() =>
    {
        // Brings the game's clock up to the present before the action, as real time has passed
        // since the last call.
        game.Now = DateTimeOffset.UtcNow;
        game.Step(0);
        game.Do(action);
        game.RunUntil(() => awaited == 0, "the server's answers", inRealTime: true);
    });

    public void Dispose() => Apart(() =>
    {
        // The game goes before the server it talks to, and the folder last, since both keep their
        // data in it. The server is stopped even if disposing of the game throws.
        try
        {
            game.Dispose();
        }
        finally
        {
            server.DisposeAsync().AsTask().Wait();
            folder.Dispose();
        }
    });

    /// <summary>
    /// Puts the parts of the login answer where the lobby looks for them. Prizes stay in this
    /// class, and the refresh runs after the new values are in.
    /// </summary>
    private void Keep(LoginResponseParsed login)
    {
        Store.SetCashier(login.Cashier);
        Store.SetMission(login.Missions);
        Store.Vouchers.Reset(login.Vouchers);
        (Store.Bonuses, Store.Inventory, Prizes) = (login.Bonuses, login.Inventory, login.ContestsToClaim);
        Store.RefreshHasKavrelMatch();
    }

    /// <summary>
    /// Prefers the kept file: for paytable id 7 that is "paytables/paytableData_7.json". If there
    /// is none, the server is asked and its JSON saved under that name, so a later login with the
    /// same id reads it from the disk.
    /// </summary>
    private void LoadPaytable(Contest contest)
    {
        var file = $"paytables/paytableData_{contest.Coins_paytable_id}.json";
        var kept = JsonUtils.LoadJsonFile(file);
        IsPaytableFromDisk = kept != null;
        if (IsPaytableFromDisk)
        {
            contest.Contest_Paytable = Parser.ParsePaytable(kept);
            return;
        }
        awaited++;
        RummyCommManager.Instance.GetContestsPaytable(contest.Coins_paytable_id, (_, paytable, json) => Take(() =>
        {
            JsonUtils.SaveJsonFile(json!, file);
            contest.Contest_Paytable = paytable;
        }));
    }

    private ResponseDelegate Awaited(Action<JsonNode?> read)
    {
        awaited++;
        return (_, answer) => Take(() => read(answer));
    }

    private void Take(Action read)
    {
        // Lowered before reading, so a request made by read raises it again before Play can look
        // at it.
        awaited--;
        read();
    }

    private static void Apart(Action action) => StageHost.Apart(() =>
    {
        // Without a context, awaits don't post their continuations back to a thread that the
        // blocking waits for the server's start and stop are holding.
        SynchronizationContext.SetSynchronizationContext(null);
        action();
    });
}
