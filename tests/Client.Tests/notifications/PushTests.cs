/*
 * Plays a game client against a simulated server and checks how a push message travels: it is
 * shown while the game is minimised, and the bonus code it brings opens a popup once the player is
 * in the lobby. The world outlives a launch, so a test can end the program and start it again on
 * the same device. The last test looks at the server's side, at the tags it holds about the
 * player.
 */
using System.Text.Json.Nodes;
using cardGames;
using cardGames.collectibles.controllers;
using cardGames.models;
using cardGames.quests;
using cardGames.views.popups;
using common;
using Gallery.quests;
using LocalServer;
using rummy.comm;

namespace Client.Tests;

public sealed class PushTests : IDisposable
{
    private readonly TestWorld world = new();
    /// <summary>
    /// Headers of the notifications the platform was asked to show, added by the callback that
    /// Launch installs.
    /// </summary>
    private readonly List<string> shown = [];

    public void Dispose() => world.Dispose();

    // After a long absence the new login takes the code.
    [Theory]
    [InlineData(12)]
    [InlineData(400)]
    public void ANotificationIsShownWhileTheGameIsAwayAndItsCodeCountsOnTheReturn(int secondsAway)
    {
        // The fault strikes once, so the login's own attempt is refused and the explicit
        // SavePushToken further down goes through.
        world.Faults.Add(new(Target.Command("savePushToken"), FaultKind.Error) { Number = 704, Times = 1 });
        var game = Launch();
        var id = game.Do(() => ModelManager.Instance.GetUser()!.GetID());
        // A token that was refused is sent again by the next login, and until then nothing reaches the device.
        world.Run(12);
        Assert.Equal("", game.Do(() => CardGamesStateController.Instance.GetPushToken()));
        Assert.Contains(world.Backend.Get<Events>().Latest, tracked => tracked.Name == "uninstall token");
        Assert.Contains("push token", Assert.Single(game.Host.TakeErrors()).Text);
        game.Do(() => CardGamesNotificator.Instance.SavePushToken());
        world.Run(1);
        Assert.NotEqual("", game.Do(() => CardGamesStateController.Instance.GetPushToken()));

        var push = world.Backend.Get<Push>();
        push.SendBonusCode(id);
        world.Run(12);
        Assert.Empty(shown);
        // The first code came while the game was in front and showed nothing. No time passes
        // between this one and the minimising, so it arrives during the absence.
        push.SendBonusCode(id);
        game.Host.SetMinimised(true);
        world.Run(secondsAway);
        Assert.Equal(["A present for you!"], shown);
        // A bonus popup left from the first code would satisfy the wait below at once.
        game.Do(() => PopupManager.Instance.RemovePopups());
        game.Host.SetMinimised(false);
        world.RunUntil(() => game.Do(() => PopupManager.Instance.GetOpenPopup is GeneralBonusPopup), gameSeconds: 60);
    }

    [Fact]
    public void ACodeThatIsOpenedAtATableCountsOnTheReturnToTheLobby()
    {
        using var match = LiveMatch.AtOwnTurn();
        match.Game.Host.SetMinimised(true);
        match.World.Run(5);
        // The code stays pending at the table: the reconnect alone must open no popup.
        ExternalParamsManager.Instance.InitParamsWithPushUrl("rummy://present?bc=WELCOME");
        match.Game.Host.SetMinimised(false);
        match.RunThroughReconnect();
        Assert.Null(PopupManager.Instance.GetOpenPopup);

        LiveMatch.Controller.GoToLobby();

        match.World.RunUntil(() => PopupManager.Instance.GetOpenPopup is GeneralBonusPopup, gameSeconds: 60);
    }

    [Fact]
    public void ACodeWaitsForTheNextStartIfTheProgramEndsBeforeItCounts()
    {
        var game = Launch();
        game.RunToLobby();
        game.Do(() => ExternalParamsManager.Instance.InitParamsWithPushUrl("rummy://present?bc=WELCOME"));
        // No time runs between the code's arrival and the end, so the next launch has to find it
        // in what was stored.
        game.Dispose();

        game = Launch();

        world.RunUntil(() => game.Do(() => PopupManager.Instance.GetOpenPopup is GeneralBonusPopup), gameSeconds: 60);
    }

    [Fact]
    public void TheServerKnowsThePlayersTagsAfterALoginAndAMatch()
    {
        var game = Launch();
        world.Run(12);
        var id = game.Do(() => ModelManager.Instance.GetUser()!.GetID());
        var push = world.Backend.Get<Push>();
        var tags = push.TagsOf(id);
        Assert.Equal(("20", "true", "false", "0"), (tags["player_level"], tags["daily_bonus_active"], tags["dm_not_colleted"], tags["dm_challenge"]));
        for (var match = 0; match < 10; match++)
        {
            // The server plays the match and the client gets the mission part of the answer, so
            // both advance without a table.
            var end = world.Backend.Visit(id, visit => visit.EndMatch(MissionRun.GreatWin).DeepClone());
            game.Do(() => MissionController.Instance.UpdateMissionEndGame(RummyCommManager.Instance.GetRummyModelParser().ParseEndGameExtraData(end).MissionUpdate));
        }
        game.FetchQuests();
        game.Do(() => QuestsController.Instance.EndGameQuestUpdate(JsonNode.Parse("""{"qId":-1}"""), played: null));
        game.Do(CardGamesCollectiblesController.Instance.CloseView);
        world.Run(12);
        tags = push.TagsOf(id);
        Assert.NotEqual("0", tags["dm_challenge"]);
        // The tag counts stages from 1, the index from 0: index 2 gives "3".
        Assert.Equal($"{game.Do(() => SampleQuests.Held.CurrStageIndex) + 1}", tags["quest_stage"]);
        Assert.InRange(decimal.Parse(tags["album_progress"]), .01m, .99m);

        // The end of the program has no time for a request.
        game.Dispose();
        world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(12);
        Assert.Contains("session_duration", push.TagsOf(id).Keys);
    }

    private TestGame Launch() =>
        world.Launch(SamplePlayer.Device, configure: platform => platform with { ShowNotification = (header, _) => shown.Add(header) }).RunToLobby();
}
