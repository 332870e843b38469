using common;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>Puts the hand into its best order. For beginners it shines while there is a better one.</summary>
[Element]
public sealed class SortButtonView : Component
{
    public Button button = null!;
    public ShineEffect _uiShiny = null!;

    /// <summary>Below 0 the button shines at every level.</summary>
    private int sortOnShinyTillLevel;

    public void OnClickOptimal()
    {
        // By keyboard it can also be pressed while the pointer carries a piece, which would not find its way back.
        if (!button.Reacts || BaseTableAnimationView.Instance is not { isDragging: false } table)
            return;
        RummySoundsController.Instance.PlayBestSortButton();
        table.Gestures.DoWhenFree(() => GameController.Instance.ArrangeOptimalHand(arrangeDone: null));
    }

    public void SetInteractability(bool interactable) => button.Reacts = interactable;

    public void CheckForShowShiny()
    {
        var isBeginner = sortOnShinyTillLevel < 0 || RummyModelManager.Instance.GetUser()?.GetLevel() <= sortOnShinyTillLevel;
        _uiShiny.Enabled = isBeginner && !GameController.Instance.IsOptimalHand();
    }

    protected override void OnCreated()
    {
        sortOnShinyTillLevel = LocalDataController.instance.GetSettingAsInt("shinySortTillLevel", 0);
        var game = GameController.Instance;
        game.OnHandSorted += OnHandSorted;
        AtEnd(() => game.OnHandSorted -= OnHandSorted);
    }

    private void OnHandSorted(int worth) => CheckForShowShiny();
}
