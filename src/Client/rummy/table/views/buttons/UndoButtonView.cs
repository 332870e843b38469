using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>Takes back the melds, lay-offs and joker switches of the player's turn.</summary>
[Element]
public sealed class UndoButtonView : Component
{
    public Button btnUndo = null!;

    /// <summary>What is shown and hidden. It lies below this view's node.</summary>
    public Node Undo = null!;

    private Tween? fade;

    public bool IsShown => Undo.Active;

    public void OnUndoButtonClicked() => BaseTableAnimationView.Instance?.OnUndoClicked();

    public void EnableButton() => btnUndo.Reacts = true;

    public void DisableButton() => btnUndo.Reacts = false;

    public void ShowButton() => Undo.Active = true;

    public void HideButton() => Undo.Active = false;

    public void FadeButton(float target, float fadeTime)
    {
        fade?.Cancel();
        fade = Undo.GetOrAdd<Group>().FadeTo(target, fadeTime);
    }

    protected override void OnCreated()
    {
        var game = GameController.Instance;
        game.OnKnockPressed += HideButton;
        AtEnd(() => game.OnKnockPressed -= HideButton);
    }
}
