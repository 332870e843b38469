using common;
using Gallery;
using Gallery.lobby;
using LocalServer;
using rummy;
using rummy.controllers;
using rummy.models;

namespace Benchmarks;

/// <summary>Logs in and opens each of the lobby's popups a hundred times, and reports what stays behind.</summary>
internal static class LobbyLeaks
{
    private const int Times = 100;

    public static void Print()
    {
        using var world = new TestWorld(seed: 7);
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        var popups = RummyPopupManager.Instance;
        VariantRoomPopupScene.AddZone("oklahoma", "gVt=O");
        (string Name, Action Open)[] visits =
        [
            ("settings", () => popups.ShowSettingsPopup(AddMode.ShowAndKeep, disable_FB_button: false)),
            ("account deletion", () => popups.ShowDeleteAccountPopup(AddMode.ShowAndRemove)),
            ("reconnect", () => popups.ShowReconnectToPlatformPopUP(SignInProviders.Facebook)),
            ("typed Google id", () => popups.ShowFakeGoogleConnect(_ => { })),
            ("how to play", popups.ShowHowToPlayPopup),
            ("variant rules", () => GameRulesPopupScene.Show(GameType.Contract, Variant.Kalooki51)),
            ("variant room", () => popups.ShowVariantRoom(AddMode.ShowAndRemove, close_delegate: null)),
            ("other games", popups.ShowRummyAppsPopup),
            ("unlocked tables", () => popups.ShowTableUnlockedOverlay(LobbyController.TablesUnlockedBetween(4, 5), close_delegate: null)),
        ];
        foreach (var (name, open) in visits)
        {
            Report($"openings of {name}", () =>
            {
                game.Do(open);
                world.Run(.4);
                popups.RemoveAllPopups();
                world.RunUntil(() => popups.ActivePopupCount == 0);
            });
        }
        Report("logins", () =>
        {
            game.Do(LobbyController.Instance.ShowWelcomeOverlay);
            game.RunToLobby();
            world.Run(2);
            popups.RemovePopups();
        });

        void Report(string what, Action visit)
        {
            var leaks = game.Host.FindLeaks(visit, Times);
            Console.WriteLine($"{Times} {what}: {(leaks.Count == 0 ? "nothing is left" : string.Join(' ', leaks))}");
        }
    }
}
