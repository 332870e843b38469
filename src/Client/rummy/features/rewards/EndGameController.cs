using cardGames.models;
using cardGames.models.contests;
using cardGames.quests.models;
using cardGames.topicals.models;
using common;
using common.models;
using Engine;

namespace rummy.controllers;

/// <summary>How a match has ended for the player.</summary>
public enum EndAs { Win = 0, Lose = 1, Quit = 2, OpponentQuit = 3, TieWin = 4, TieLose = 5 }

/// <summary>Leads through the end of a match, and collects the answers to a rematch.</summary>
public class EndGameController : Component
{
    public static EndGameController Instance => Singles.Get<EndGameController>();

    public void InitAnswerContainer(int numberOfPlayers) => NotBuilt.Yet();

    public virtual void InitializeEndGamePhases(EndAs endAs, long xpPayout, long totalCoinsPayout, long c4pPayout, EndGamePiggyData? endGamePiggyData,
        LevelData? levelUp, Contest? contest, Quest? quest, Topical? topical, MissionEndGameExtraData? missionEndGameExtraData, bool startAsSkip) => NotBuilt.Yet();

    /// <param name="position">A local seat.</param>
    public void HandleRematchAnswer(int position, bool accept) => NotBuilt.Yet();

    protected override void OnCreated() => Singles.First(this);
}
