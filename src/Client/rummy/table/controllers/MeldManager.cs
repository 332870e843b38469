using cardGames.models;
using common;
using Engine;
using rummy.models;
using rummy.views;

namespace rummy.controllers;

/// <summary>Keeps the record of a knock, and lays both hands open at the end of a Gin round.</summary>
[Element]
public sealed class MeldManager : Component
{
    public const float DELAY_BETWEEN_PLAYERS = .2f;
    public const float m_DELAY_BETWEEN_ALL_MELDS_AND_DEADWOOD_POINTS_APPEAR = .5f;

    /// <summary>What the knock and the other player's answer have shown.</summary>
    public sealed class EndGameData
    {
        /// <summary>The knocker's discard.</summary>
        public Card? KnockGinCard { get; set; }

        /// <summary>The knocker had no deadwood.</summary>
        public bool IsGin { get; set; }

        public List<Meld> PlayerMelds { get; set; } = [];

        public CardsList? PlayerDeadwood { get; set; }

        /// <summary>The player's lay-offs onto the opponent's melds.</summary>
        public List<AddOperation> PlayerAdds { get; set; } = [];

        public List<Meld> OppoMelds { get; set; } = [];

        public CardsList? OppoDeadwood { get; set; }

        public List<AddOperation> OppoAdds { get; set; } = [];

        /// <summary>The opponent's seat.</summary>
        public int OppoPositions { get; set; }
    }

    /// <summary>Raised with a drawing order when the player's melds are laid out.</summary>
    public Action<int>? OnPlayersMeldsInit { get; set; }

    public EndGameData CurrGameEndGameData { get; private set; } = new();

    public bool OpponentKnocked { get; set; }

    /// <summary>Begins a new record, and empties the table screen's queue of animation steps.</summary>
    public void StartNewEndGameSequence()
    {
        CurrGameEndGameData = new();
        TableView.Instance?.ResetAnimationSequence();
        ClearAllMelds();
    }

    public void ClearAllMelds() => NotBuilt.Yet();

    public void DestroyAllCards() => NotBuilt.Yet();

    public void ArrangeMeldsSorting(bool playerKnocked) => NotBuilt.Yet();

    public void FoldCards() => NotBuilt.Yet();

    public void PlayerBuildMelds() => SkipStep();

    public void PlayerBuildLeftovers() => SkipStep();

    public void BuildPlayerAdds() => SkipStep();

    public void BuildOppoMelds() => SkipStep();

    public void BuildOppoLeftovers() => SkipStep();

    public void BuildOppoAdds() => SkipStep();

    private static void SkipStep()
    {
        NotBuilt.Yet();
        TableView.Instance?.AnimationEventDone(nameof(SkipStep));
    }
}
