namespace Hands;

/// <summary>What a player does from the start of the program on, to show that the published one works as a whole.</summary>
internal static class Tours
{
    /// <summary>The lobby has many more; a window that is not drawn has one.</summary>
    private const int LeastColours = 2000;

    /// <summary>Each button of the sample player's footer, and what it must open.</summary>
    private static readonly (string Button, string Opens)[] footer =
    [
        ("SlotOfGameRoom", "VariantRoomPopup"),
        ("Missions", "DailyMissionPopup"),
        ("Quests", "IMSQuestOpenTablePopup"),
        ("Contests", "ContestsPopupView"),
        ("Album", "CollectiblesPopup"),
        ("Challenge", "RummyIMSOpenTablePopup"),
        ("MiniGame", "VelmoraOverlay"),
        ("SlotOfInvite", "SocialPopup"),
        ("SlotOfAvatar", "AvatarCreationPopup"),
    ];

    /// <returns>The tour, and the options with which the program must be started for it.</returns>
    public static (Action<GameWindow> Tour, string[] Options) Find(string name) => name switch
    {
        "newcomer" => (PlayFirstLesson, []),
        "footer" => (OpenFooter, ["--player", "sample-player"]),
        _ => throw new InvalidOperationException($"There is no tour '{name}', only newcomer and footer."),
    };

    /// <exception cref="InvalidOperationException">The program failed, or has logged an error.</exception>
    public static void Make(Action<GameWindow> tour, GameWindow window)
    {
        try
        {
            tour(window);
            if (window.CountColours() is < LeastColours and var colours)
                throw new InvalidOperationException($"The window shows next to nothing: {colours} colours.");
        }
        catch
        {
            window.CloseScreen();
            throw;
        }
        window.Stop();
        if (window.Errors() is { Length: > 0 } errors)
            throw new InvalidOperationException($"The program has logged:\n{errors}");
    }

    /// <summary>A new player is led straight to a table.</summary>
    private static void PlayFirstLesson(GameWindow window)
    {
        window.PlayUntil("ModularEndGameOverlay");
        window.GoToLobby();
    }

    private static void OpenFooter(GameWindow window)
    {
        window.GoToLobby();
        var buttons = window.Look().PathsBelow("FooterSlots");
        foreach (var path in buttons)
        {
            var (button, opens) = footer.FirstOrDefault(place => path.Split('/').Contains(place.Button));
            if (button == null)
                throw new InvalidOperationException($"The footer has something new, {path}. Say in {nameof(Tours)} what it opens.");
            window.Go(opens, path);
            window.GoToLobby();
        }
        if (buttons.Count < footer.Length)
            throw new InvalidOperationException($"The footer has only {string.Join(", ", buttons)}.");
    }
}
