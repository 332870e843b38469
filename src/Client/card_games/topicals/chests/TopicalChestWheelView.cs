using cardGames.topicals.models;
using common;
using Engine;

namespace cardGames.views;

/// <summary>One place of the reel.</summary>
[Element]
public sealed class TopicalChestView : Component
{
    public Picture icon = null!;

    public void SetImage(string? sprite) => icon.Art = sprite;

    public string? GetImage() => icon.Art;
}

/// <summary>
/// A reel of chests that stops on the next one. The server has chosen it before; chance only fills the places that fly past.
/// </summary>
[Element]
public sealed class TopicalChestWheelView : Component
{
    // The reel shows three places. It begins on the first three and stops on the last three.
    private const int Window = 3;
    private const int FirstOfLastWindow = 27;
    private const int Winner = 28;
    private const double RestTime = .2;
    private const int MostDraws = 10;

    /// <summary>The chances of the five kinds of chests, in percent.</summary>
    private static readonly int[] chances = [35, 30, 20, 10, 5];

    /// <summary>The picture of each kind of chest; null if its bundle hasn't come.</summary>
    private string?[] m_chestImages = [];
    private Topical? m_model;
    private Action? m_spinEnded;

    public Button m_spinButton = null!;
    public Node chestsContainer = null!;
    public Node m_showSpinInstructions = null!;

    public bool PlayingSpinningAnimation { get; private set; }

    private static TopicalsController Controller => TopicalsController.Instance;

    private Animator WheelAnimator => Node.Get<Animator>()!;

    private TopicalChestView[] Slots => [.. chestsContainer.Children.Select(slot => slot.Get<TopicalChestView>()!)];

    /// <param name="spinEnded">Runs when the reel stands on the new chest.</param>
    public void Init(Topical? model, Action spinEnded)
    {
        m_model = model;
        if (model == null)
        {
            LoggerController.Error("No Topicals Data");
            return;
        }
        m_spinEnded = spinEnded;
        PopulateChests(model);
        SetSpinButton(!Controller.UserSawCurrentChestInPopup);
    }

    /// <summary>
    /// Shows the three chests on which the reel has stopped last, or before its first run the current one. It must come before that is
    /// opened: afterwards the reel would give the next one away.
    /// </summary>
    public void ShowAtRest(Topical? model)
    {
        var slots = Slots;
        if (Controller.GetLastSeenSprites() is [not null, ..] lastSeen)
        {
            for (var place = 0; place < Window; place++)
                slots[place].SetImage(lastSeen[place]);
            return;
        }
        Show(slots[1], Controller.GetLootboxSpriteByName($"{model?.ActiveLootBox?.ID}"));
        Remember(slots);
    }

    public void SetSpinButton(bool enabled) => m_spinButton.Reacts = m_showSpinInstructions.Active = enabled;

    public void SpinClicked()
    {
        if (!m_spinButton.Reacts)
            return;
        SetSpinButton(false);
        PlayingSpinningAnimation = true;
        WheelAnimator.SetTrigger("spin");
    }

    /// <summary>For the end of the clip that turns the reel.</summary>
    public void SpinAnimationEnded() => Delay(RestTime, OnWheelSpinEnd);

    /// <summary>Puts the reel back to its beginning, where it shows the same three chests.</summary>
    public void OnWheelSpinEnd()
    {
        var slots = Slots;
        for (var place = 0; place < Window; place++)
            slots[place].SetImage(slots[FirstOfLastWindow + place].GetImage());
        Remember(slots);
        WheelAnimator.SetTrigger("reset");
        PlayingSpinningAnimation = false;
        m_spinEnded?.Invoke();
    }

    private void PopulateChests(Topical model)
    {
        ShowAtRest(model);
        m_chestImages = [.. model.PossibleLootBoxes.Select(kind => Controller.GetLootboxSpriteByName($"{kind.ID}"))];
        var slots = Slots;
        var next = PictureOf(model.PossibleLootBoxes.FindIndex(kind => kind.ID == model.ActiveLootBox?.ID));
        var kind = -1;
        foreach (var slot in slots.Skip(Window))
            Show(slot, PictureOf(kind = DrawOtherThan(kind)));
        Show(slots[Winner], next);
    }

    private static void Remember(TopicalChestView[] slots) => Controller.SetLastSeenSprite(slots[0].GetImage(), slots[1].GetImage(), slots[2].GetImage());

    /// <summary>A place whose picture is missing keeps what it shows.</summary>
    private static void Show(TopicalChestView slot, string? picture) => slot.SetImage(picture ?? slot.GetImage());

    private string? PictureOf(int kind) => m_chestImages.ElementAtOrDefault(kind);

    /// <summary>Draws a kind of chest that differs from its neighbour, unless all draws fail.</summary>
    private int DrawOtherThan(int neighbour)
    {
        var kind = neighbour;
        for (var draw = 0; draw < MostDraws && kind == neighbour; draw++)
            kind = GetChosenIndex(Host.Random.Next(100));
        return kind;
    }

    private static int GetChosenIndex(int percent)
    {
        var kind = 0;
        for (; percent >= chances[kind]; kind++)
            percent -= chances[kind];
        return kind;
    }
}
