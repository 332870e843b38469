using Engine;

namespace sideGames;

/// <summary>A symbol on a reel.</summary>
[Element]
public sealed class SlotItemScript : Component
{
    private const string WinTrigger = "PlayWin";

    public Picture Image = null!;

    public void SetSlotItemImage(string ItemName) => Image.Art = Node.GetAbove<SlotGameManager>()!.SpriteByName(ItemName);

    public void PlayWinAnimation() => Node.Get<Animator>()!.SetTrigger(WinTrigger);
}
