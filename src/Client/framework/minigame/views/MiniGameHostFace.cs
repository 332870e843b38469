using Engine;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame.View;

/// <summary>The assistant is glad about a prize and sorry about a bomb, until the next boxes come.</summary>
public sealed class MiniGameHostFace : MiniGamePart
{
    public Node calm = null!;
    public Node glad = null!;
    public Node sorry = null!;

    protected override void Listen(MiniGameModel model, bool isOn)
    {
        Wire(ref model.onChestOpened, React, isOn);
        Wire(ref model.onGoodsChanged, CalmDown, isOn);
        Wire(ref model.onRefreshModel, CalmDown, isOn);
    }

    private void React() => Show(_model!.State == MINIGAME_STATE_DISQUALIFIED ? sorry : glad);

    private void CalmDown() => Show(calm);

    private void Show(Node face)
    {
        foreach (var each in (Node[])[calm, glad, sorry])
            each.Active = each == face;
    }
}
