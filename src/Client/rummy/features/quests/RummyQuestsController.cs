/*
 * Matches tables with quests by their filters, and hands out the boost awards that the server has
 * promised for certain turns. The answer for a match is stored first; each passed turn is then
 * looked up in that store, and a hit opens the award's overlay. After a reconnect, the awards of
 * turns already played are summed and put on the panel at once. The subscriptions made at the
 * start drive the turn and login handling.
 */
using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using cardGames.quests;
using cardGames.quests.models;
using common;
using Engine;
using rummy.models;

namespace rummy.controllers;

/// <summary>Knows which quest a match counts for, and which bags its turns bring.</summary>
public sealed class RummyQuestsController : QuestsController
{
    public static new RummyQuestsController Instance => Singles.Get<RummyQuestsController>();

    /// <summary>The first filter that fits decides. If it asks for special tables, any other table counts for no quest at all.</summary>
    public Quest? GetQuestForMatch(IRummyMatch match)
    {
        if (ModelManager.Instance.GetQuestsList() is not { Quests.Count: > 0 } list || match is not RummySitAndGoMatch table)
            return null;
        // Quests are tried in list order, and each quest's filters in their own order. The query
        // is lazy, so it stops at the first fit.
        var fitting =
            from quest in list.Quests
            where !HasEnded(quest)
            from filter in FiltersOf(quest)
            where Fits(table, filter)
            select (Quest: quest, filter.SpecialOnly);
        // Without a fit the default tuple holds a null quest, and the result is null. If the first
        // fit is for special tables only and this table is not special, later fits aren't tried.
        return fitting.FirstOrDefault() is { Quest: { } found } first && (!first.SpecialOnly || table.Is_special) ? found : null;
    }

    public void GetQuestForGameDone(bool success, JsonNode? answer, bool isReconnect)
    {
        if (!success)
        {
            LoggerController.Error("Get Quest for Game error");
            return;
        }
        // Stored before the reconnect check, because HandleUserStart needs the awards in either
        // case.
        SetPromisedAwards(CardGamesCommManager.Parser.ParseQuestForGame(answer));
        if (!isReconnect)
            return;
        var turn = GameController.Instance.GetPlayerTurnNumber();
        // At turn 5, awards for turns 2 and 5 are summed, while one for turn 8 is left to
        // HandleUserStart. A null sum leaves the panel as it is.
        if (Sum([.. questBoostAwardsList.Where(award => award.TurnNumber <= turn)]) is { } total)
            Panel?.SetQuestBoost(total, endgame: false);
    }

    protected override void OnStarted()
    {
        // Kept in locals so that the handlers are removed from the same objects they were added
        // to.
        var match = GameController.Instance;
        var lobby = LobbyController.Instance;
        match.OnTurnPassed += HandleUserStart;
        lobby.OnLogin += SetUserData;
        OnQuestsDataReceived += _ => HidePanelOfEndedQuest(match.GameEnded);
        AtEnd(() =>
        {
            match.OnTurnPassed -= HandleUserStart;
            lobby.OnLogin -= SetUserData;
        });
    }

    private static IEnumerable<RummyTableFilterData> FiltersOf(Quest quest)
    {
        var isBoost = quest.QuestVersion == QuestVersion.Boost;
        // A boost quest brings a list of filters, any other just one. OfType drops null and
        // filters of other types, so a quest left with none fits no table.
        var filters = isBoost ? quest.QuestBoostDefilterList.Select(entry => entry.TableFilterData) : [quest.TableFilterData!];
        return filters.OfType<RummyTableFilterData>();
    }

    /// <summary>Unlike elsewhere, a filter without variants fits no table.</summary>
    private static bool Fits(RummySitAndGoMatch table, RummyTableFilterData filter) =>
        table.Buy_in >= filter.MinBuyIn && table.Buy_in <= filter.MaxBuyIn
        && filter.PlayingSubVariants.Contains(table.SubVariant) && filter.PlayingVariants.Contains(table.Variant);

    private void HandleUserStart(int turnNumber)
    {
        if (questBoostAwardsList.FirstOrDefault(award => award.TurnNumber == turnNumber) is { } award)
            OverlaysManager.Instance.ShowQuestAwardOverlay(award, StartAwardCounter, close_delegate: null);
    }
}
