using Engine;

namespace cardGames.views;

/// <summary>The picture of a deck among goods. A stand-in turns in jumps until the deck's own picture is set.</summary>
[Element]
public sealed class CardDeckGoodsViewItem : Component
{
    private const double JumpTime = .15;
    private const int DegreesPerJump = 40;

    public Picture goodImage = null!;

    private bool rotate = true;
    private Engine.Timer? spin;

    public void SetImage(string goodSprite)
    {
        rotate = false;
        spin?.Cancel();
        goodImage.Node.Turn = 0;
        goodImage.Node.Scale = new(1);
        goodImage.Art = goodSprite;
    }

    protected override void OnStarted()
    {
        if (rotate)
            spin = Repeat(JumpTime, JumpTime, () => goodImage.Node.Turn += DegreesPerJump);
    }
}
