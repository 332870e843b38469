using cardGames;
using cardGames.models;
using LocalServer;

namespace Gallery.topicals;

/// <summary>Moves the timed event of a game that is logged in, on the real server.</summary>
public static class SampleEvents
{
    /// <summary>Begins a new event, and waits for its art.</summary>
    /// <param name="theme">0 for the lanterns, 1 for the orchard.</param>
    public static void BeginEvent(this TestGame game, int points = 0, int theme = 0)
    {
        var topicals = game.World.Backend.Get<Topicals>();
        for (var begun = false; !begun;)
        {
            topicals.BeginsAtOnce = true;
            game.FetchEvent();
            begun = game.Change(running => running.Points = points).Number % 2 == theme;
        }
        game.FetchEvent();
    }

    /// <summary>Fetches the event as a login does, and waits for its art.</summary>
    public static void FetchEvent(this TestGame game) => game.Ask<bool>(done =>
    {
        var events = NewTopicalsController.instance;
        events.OnTopicalsDataReceived += OnReceived;
        events.InitializeTopical();

        void OnReceived(cardGames.topicals.models.TopicalModel? topical)
        {
            events.OnTopicalsDataReceived -= OnReceived;
            done(topical != null);
        }
    });

    /// <summary>Changes the player's running event on the server.</summary>
    public static PlayerEvent Change(this TestGame game, Action<PlayerEvent> change)
    {
        var backend = game.World.Backend;
        return backend.Visit(game.Do(() => ModelManager.Instance.GetUser()!.GetID()), visit =>
        {
            var running = backend.Get<Topicals>().Running(visit) ?? throw new InvalidOperationException($"The player has no event: call {nameof(BeginEvent)} first.");
            change(running);
            return running;
        });
    }
}
