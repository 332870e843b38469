using System.Collections;
using System.Numerics;
using common;
using Engine;

namespace rummy.views;

/// <summary>One side's unmelded cards, in a frame that ends at this node. A card that is laid off leaves its pale shadow behind.</summary>
[Element]
public sealed class DeadwoodView : Component
{
    public const float FRAME_WIDTH_MIRGIN = 20;
    public const string CARD_SHADOW_NAME = "Card_Shadow_";

    /// <summary>The cards overlap, so that a whole hand of deadwood stays clear of the players' panels.</summary>
    private const float CardStep = 100;
    private const float FlightTime = .35f;

    public Node frame = null!;
    public Text label = null!;
    public Node shadows = null!;
    public Node cards = null!;
    public Template cardShadow = null!;

    public IEnumerable<GamePieceView> Pieces => cards.AllBelow<GamePieceView>();

    public static float FrameWidth(int cards) => cards == 0 ? 0 : (cards - 1) * CardStep + OpenCards.Width + 2 * FRAME_WIDTH_MIRGIN;

    /// <param name="animDone">Runs when the last card has landed; never for an empty group.</param>
    public void Init(List<GamePieceView> deadwoodGroup, float delay, bool oppoMeld, Action? animDone)
    {
        ResetDeadwood();
        frame.Width = FrameWidth(deadwoodGroup.Count);
        frame.Active = deadwoodGroup.Count > 0;
        for (var i = 0; i < deadwoodGroup.Count; i++)
        {
            var shadow = cardShadow.Open<Picture>(shadows);
            shadow.Node.Name = CARD_SHADOW_NAME + i;
            shadow.Node.Position = Slot(i);
            shadow.Art = deadwoodGroup[i].GetSpriteForShine();
            OpenCards.Adopt(cards, deadwoodGroup[i]);
        }
        Run(LayOut(deadwoodGroup, delay, oppoMeld, animDone));
    }

    public void ShowPoints(int points) => label.Content = $"Deadwood <b>{points}</b>";

    public void ResetDeadwood()
    {
        StopRoutines();
        foreach (var child in cards.Children.Concat(shadows.Children).ToArray())
            child.DestroyNow();
        label.Content = "Deadwood";
        frame.Active = false;
        ShowHideDeadWoodShadowGroup(false);
    }

    public void ShowHideDeadWoodGroup(bool show) => frame.Active = cards.Active = show;

    public void ShowHideDeadWoodShadowGroup(bool show) => shadows.Active = show;

    protected override void OnStarted()
    {
        if (TableView.Instance is not { } screen)
            return;
        screen.OnCardsFolded += ResetDeadwood;
        AtEnd(() => screen.OnCardsFolded -= ResetDeadwood);
    }

    private Vector2 Slot(int index) => new(FRAME_WIDTH_MIRGIN + OpenCards.Width / 2 + index * CardStep - frame.Width, 0);

    private IEnumerator LayOut(List<GamePieceView> group, float delay, bool oppoMeld, Action? animDone)
    {
        yield return Wait.Seconds(delay, Clock.Real);
        var sounds = RummySoundsController.Instance;
        for (var launched = 1; launched <= group.Count; launched++)
        {
            var index = oppoMeld ? launched - 1 : group.Count - launched;
            LoggerController.Write("Preparing to move meld: " + group[index].CardModel);
            sounds.PlayDeadoowdPickAndPut();
            OpenCards.Fly(group[index], Slot(index), FlightTime, oppoMeld ? Ease.Sine.Out : Ease.Out).Then(sounds.PlayDeadwoodPut);
            yield return Wait.Seconds(FlightTime, Clock.Real);
        }
        if (group.Count == 0)
            yield break;
        ShowHideDeadWoodGroup(true);
        ShowHideDeadWoodShadowGroup(true);
        animDone?.Invoke();
    }
}
