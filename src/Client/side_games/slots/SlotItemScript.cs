using Engine;

namespace sideGames;

/// <summary>A symbol on a reel.</summary>
[Element]
public sealed class SlotItemScript : Component
{
    private const string WinTrigger = "PlayWin";

    public Picture Image = null!;

    /// <summary>Shines behind the symbol when it wins.</summary>
    public Picture Glow = null!;

    /// <summary>The first win must not wait for it.</summary>
    protected override void OnStarted() => Glow.Load();

    public void SetSlotItemImage(string ItemName) => Image.Art = Node.GetAbove<SlotGameManager>()!.SpriteByName(ItemName);

    public void PlayWinAnimation() => Node.Get<Animator>()!.SetTrigger(WinTrigger);
}
