using Engine;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame.View;

/// <summary>The assistant is glad about a prize and sorry about a bomb, until the next boxes come.</summary>
public sealed class MiniGameHostFace : MiniGamePart
{
    public Picture calm = null!;
    public Picture glad = null!;
    public Picture sorry = null!;

    private Picture[] Faces => [calm, glad, sorry];

    /// <summary>A face that had to be drawn first would leave the assistant invisible for a moment.</summary>
    protected override void OnStarted()
    {
        foreach (var face in Faces)
            face.Load();
    }

    protected override void Listen(MiniGameModel model, bool isOn)
    {
        Wire(ref model.onChestOpened, React, isOn);
        Wire(ref model.onGoodsChanged, CalmDown, isOn);
        Wire(ref model.onRefreshModel, CalmDown, isOn);
    }

    private void React() => Show(_model!.State == MINIGAME_STATE_DISQUALIFIED ? sorry : glad);

    private void CalmDown() => Show(calm);

    private void Show(Picture face)
    {
        foreach (var each in Faces)
            each.Node.Active = each == face;
    }
}
