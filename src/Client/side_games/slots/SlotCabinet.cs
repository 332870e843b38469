using Engine;

namespace sideGames;

/// <summary>Stands on the footer, and grows where the window leaves room above it.</summary>
[Element]
public sealed class SlotCabinet : Component
{
    private const float LargestScale = 1.3f;

    protected override void OnCreated()
    {
        Host.Resized += Fit;
        AtEnd(() => Host.Resized -= Fit);
        Fit();
    }

    private void Fit()
    {
        var room = Node.Parent!.Height + Node.Y;
        Node.Scale = new(Math.Clamp(room / (Node.Height + 16), 1, LargestScale));
    }
}
