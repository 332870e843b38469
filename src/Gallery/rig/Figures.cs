using cardGames.models;
using cardGames.views.popups;
using common;
using common.utils;
using LocalServer;
using rummy.views;
using rummy.views.popups;
using Velmora.Bits.Minigame.View;

namespace Gallery;

/// <summary>Holds the figures on the lobby's buttons and on the open screen of a feature against the server.</summary>
public static class Figures
{
    private sealed record Figure(string Name, object Shown, object Kept)
    {
        public bool IsRight => $"{Shown}" == $"{Kept}";
    }

    /// <summary>It means something only while no request is on its way and nothing counts up.</summary>
    /// <returns>Null if screen and server agree.</returns>
    public static string? DifferenceInFigures(this TestGame game) => game.Do(() =>
    {
        var backend = game.World.Backend;
        var wrong = new List<Figure>();
        backend.Get<Albums>().Change(ModelManager.Instance.GetUser()!.GetID(), (visit, album) =>
            wrong.AddRange(OfFooter(visit, backend).Concat(OfPopup(visit, backend)).Concat(OfMachine(game, visit)).Concat(OfAlbum(visit, album)).Where(figure => !figure.IsRight)));
        return wrong.Count == 0 ? null : string.Join("; ", wrong.Select(figure => $"the screen shows {figure.Name} '{figure.Shown}', but the server has '{figure.Kept}'"));
    });

    private static IEnumerable<Figure> OfFooter(Visit visit, Backend backend)
    {
        // A prize that is still being shown has been counted by the server.
        if (LobbyFooterView.Instance is not { Node.IsActive: true } footer || PopupManager.Instance.IsPopupShown)
            yield break;
        yield return new("the missions' button", footer.MissionsHolder.Active, true);
        if (footer.missions is { Node.IsActive: true, lockedImage.Active: false } missions)
            yield return new("unclaimed missions", missions.counter.Text ?? "", Count(backend.Get<Missions>().Running(visit)[0].Challenges.Count(IsWaiting)));
        if (footer.questsFooterButtonView is { Node.IsActive: true, face: { lockedImage.Active: false } face } && backend.Get<Quests>().Running(visit) is { } quest)
            yield return new("the quest's prizes", face.counter.Text ?? "", Count(quest.Stages.Count(stage => quest.Points >= stage.Target && !stage.IsPaid)));
        if (footer.topicalsFooterButtonView is { Node.IsActive: true, face: { lockedImage.Active: false } chests } && backend.Get<Topicals>().Running(visit) is { } running)
            yield return new("the event's chests", chests.counter.Text ?? "", Count(Enumerable.Range(0, running.Chests.Count).Count(running.IsReady)));
    }

    private static IEnumerable<Figure> OfPopup(Visit visit, Backend backend)
    {
        switch (PopupManager.Instance.GetOpenPopup)
        {
            case DailyMissionPopup { m_activeState.Active: true } popup:
                foreach (var item in popup.Items)
                {
                    var order = int.Parse(item.Node.Name.Split('_')[^1]);
                    var challenge = backend.Get<Missions>().Running(visit)[0].Challenges[order - 1];
                    yield return new($"challenge {order} as one to collect", item.m_activeState.Active && item.m_collectButton.Node.Active, IsWaiting(challenge));
                    yield return new($"challenge {order} as collected", item.m_awardedState.Active, challenge.IsPaid);
                    if (item.m_activeState.Active)
                        yield return new($"challenge {order}", item.m_progressBarText.Content, $"{FormatUtils.FormatBuyIn(challenge.Progress)}/{FormatUtils.FormatBuyIn(challenge.Goal)}");
                }
                break;
            case QuestPopup popup when backend.Get<Quests>().Running(visit) is { } quest:
                foreach (var (step, stage) in popup.Node.AllBelow<QuestStepView>().Zip(quest.Stages))
                    yield return new($"the prize of stage {step.QuestStage.CurrentStageNum}", step.Node.Find("CollectButton")?.IsActive == true, quest.Points >= stage.Target && !stage.IsPaid);
                break;
            case RummyTopicalsPopupV2 popup when backend.Get<Topicals>().Running(visit) is { } running:
                var next = running.Chests.Where((chest, place) => chest.Points >= running.Points && !running.Paid.Contains(place)).FirstOrDefault()?.Points;
                var last = running.Chests[^1].Points;
                yield return new("the event's points", popup.progressBar.scoreText.Content, next == 0 ? "FREE!" : $"{(next == null ? last : running.Points)}/{next ?? last}");
                break;
            case RummyVelmoraOverlayWrapper popup:
                if (popup.Node.GetBelow<MiniGameTickets>() is { } tickets)
                    yield return new("tickets", tickets.ticketAmount.Content, visit.Player.Belongings.Tickets);
                if (popup.Node.GetBelow<MiniGameGemsButton>() is { } gems)
                    yield return new("gems", gems._text.Content, $"{visit.Player.Belongings.Gems:N0}");
                break;
        }
    }

    private static IEnumerable<Figure> OfMachine(TestGame game, Visit visit)
    {
        if (PopupManager.Instance.IsPopupShown || game.FindMachine() is not { IsSpinning: false, InitialisedData: { } data } machine)
            yield break;
        yield return new("the machine's coins", machine.MyCoinBalance, visit.Player.Coins);
        yield return new("the bet", machine.Footer.BetValuesText.Content, $"{data.bLt[machine.SelectedBetIndex]:N0}");
    }

    private static IEnumerable<Figure> OfAlbum(Visit visit, PlayerAlbum album)
    {
        if (SampleAlbums.Screen is not { Node.IsActive: true, Model: { } model } screen || model.id != album.Id)
            yield break;
        // An opened gift counts when its prize is collected.
        if (screen.giftView.CollectBtn.Node.IsActive)
            yield break;
        var owned = visit.Player.Belongings;
        if (screen.packsBtnView is { Indicator.Node.IsActive: true } packs)
            yield return new("packs", packs.Indicator.Text ?? "", Count(owned.Packs.Values.Sum()));
        if (screen.wildCardBtnView is { Node.IsActive: true } wild)
            yield return new("wild cards", wild.m_indicationText.Text ?? "", Count(owned.WildCards.Count(card => card.Until > visit.Now)));
        if (screen.giftsBtnView._progressText.Node.IsActive)
            yield return new("kavrels", screen.giftsBtnView._progressText.Content, $"{album.Gifts.Kavrels}/40");
        if (screen.giftView.Node.IsActive)
            yield return new("kavrels for a gift", screen.giftView._thresholdTxt.Content, $"{album.Gifts.Kavrels}/40");
        if (screen.albumView.Node.IsActive)
        {
            foreach (var (tile, set) in screen.albumView.setViews.Zip(album.Plan.Sets).Where(each => each.First.progressBarContainer.IsActive))
                yield return new($"set {set.Id}", tile.progressBarText.Content, $"{set.Cards.Count(album.Has)}/{set.Cards.Count}");
        }
        if (screen.setView is { Node.IsActive: true, Model: { } open })
            yield return new("cards", screen.setView.cardViews.Count(card => card.cardIsOn), album.Plan.Sets.First(set => set.Id == open.id).Cards.Count(album.Has));
    }

    private static bool IsWaiting(PlayerChallenge challenge) => challenge.Progress >= challenge.Goal && !challenge.IsPaid;

    private static string Count(int count) => count switch { 0 => "", > 99 => "+99", _ => $"{count}" };
}
