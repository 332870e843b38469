/*
 * Fills the store of a test game by logging in and then making the requests for quests, piggy bank
 * and album. Requests are wrapped by Awaited or Ended, which count them, and Take counts them down
 * as answers come. Play runs an action and lets the game's world go on until that count is back at
 * zero, so the store can be read once LogIn returns.
 */
using System.Text.Json.Nodes;
using cardGames;
using cardGames.collectibles.controllers;
using cardGames.comm;
using cardGames.models.contests;
using common.collectibles;
using common.comm;
using common.ims;
using common.utils;
using rummy.comm;
using rummy.models;

namespace Gallery.player;

/// <summary>Logs a game in and asks for what the features fetch by themselves, so that its store is full.</summary>
public sealed class FilledStore(TestGame game)
{
    /// <summary>
    /// Requests sent but not yet answered; Play waits for zero.
    /// </summary>
    private int awaited;

    public RummyModelManager Store { get; } = game.Do(() => RummyModelManager.Instance);
    public IMSController Messages { get; } = game.Do(() => IMSController.Instance);
    public RummyModelParser Parser { get; } = game.Do(() => RummyCommManager.Instance.GetRummyModelParser());
    /// <summary>
    /// Null until LogIn has read the album list; a later login replaces it.
    /// </summary>
    public CollectiblesAlbumModel Album { get; private set; } = null!;
    public List<ClaimContestData> Prizes => game.Do(() => ContestsController.Instance.ContestsToClaim);

    /// <summary>The clock by which the answers were read.</summary>
    public DateTime Now => game.World.Now.UtcDateTime;

    public void LogIn(string device)
    {
        game.LogIn(device);
        Play(() =>
        {
            var services = CommManagerJava.Instance;
            services.GetQuests(Awaited(answer => Store.SetQuests(Parser.ParseQuestsData(answer.Member("uQDa")))));
            services.GetPiggy(Awaited(answer => Store.SetPiggy(Parser.ParseUserPiggyData(answer))));
            services.GetActiveAlbums(Ended(list =>
            {
                // Takes the first active album, so the list must have one. The request for its
                // cards is sent while this answer is being read, so Play waits for that too.
                CardGamesCollectiblesController.Instance.Basecontroller.collectiblesModel.albums = [Album = Parser.ParseColleciblesActiveAlbums(list)[0]];
                services.GetAlbumData(Album.id, Ended(content => Parser.ParseColleciblesAlbumData(content, Album)));
            }));
        });
    }

    /// <summary>Runs code of the game until all that it has asked for is there.</summary>
    public void Play(Action action)
    {
        game.Do(action);
        game.World.RunUntil(() => awaited == 0);
    }

    private ResponseDelegate Awaited(Action<JsonNode?> read)
    {
        // Counted while the argument is built, before the request itself is made, so even an
        // immediate answer finds its count.
        awaited++;
        return (_, answer) => Take(() => read(answer));
    }

    private RequestEnded Ended(Action<JsonNode?> read)
    {
        // Fits the same counting to a callback with three arguments, the last of which is dropped.
        var take = Awaited(read);
        return (success, answer, _) => take(success, answer);
    }

    private void Take(Action read)
    {
        // Counts down before reading, so a nested request raises the count again within the same
        // callback: with three open, the album list takes it to 2 and the request for its cards
        // back to 3.
        awaited--;
        read();
    }
}
