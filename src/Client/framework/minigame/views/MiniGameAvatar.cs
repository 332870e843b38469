using System.Collections;
using Engine;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame.View;

/// <summary>The player, who walks along the stages.</summary>
public sealed class MiniGameAvatar : MiniGamePart
{
    private Node? avatarObject;
    private Motion? slide;

    /// <summary>Seconds for one stage.</summary>
    public float _movementSpeed = 1;

    [Names(ContentKind.Cue)]
    public string? _clipMove = "MiniGameAvatar._clipMove";

    public float movementSpeed => _movementSpeed;

    /// <summary>The walk after a won stage, which the model follows stage by stage.</summary>
    public IEnumerator MoveAvatar()
    {
        var model = _model!;
        var steps = model.NextStageWonGoods.IsSkipLevelItem() ? model.NextStageWonGoods.Goods[0].Quantity + 1 : 1;
        for (; steps > 0 && !model.IsLastStage; steps--)
        {
            Play(_clipMove);
            model.AddToCurrentStage(1);
            yield return Wait.Seconds(movementSpeed);
        }
    }

    internal void StandOn(Node stage)
    {
        slide?.Cancel();
        Node.CanvasPosition = stage.Middle;
    }

    internal void SlideAlong(IEnumerable<Node> stages)
    {
        // Each step has its own call, and the slide before has just ended or is about to.
        slide?.Finish();
        slide = Node.Sequence(way =>
        {
            foreach (var stage in stages)
                way.Append(Node.FlyTo(stage.Middle, movementSpeed));
        });
    }

    protected override void Listen(MiniGameModel model, bool isOn)
    {
        Wire(ref model.onStateChanged, OnStateChanged, isOn);
        Wire(ref model.onRefreshModel, ShowIfPlaying, isOn);
    }

    protected override void OnModelSet(MiniGameModel model)
    {
        if (avatarObject == null)
        {
            avatarObject = Controller.SharedContentContainer!.AvatarView.Open(Node);
            Controller.GeneralGameAdapter.InitializePlayerAvatar(avatarObject);
        }
        ShowIfPlaying();
    }

    private void OnStateChanged(string state) => ShowIfPlaying();

    private void ShowIfPlaying() => Node.Active = _model!.State is not (MINIGAME_STATE_PENDING or MINIGAME_STATE_COOLDOWN);
}
