using Engine;

namespace sideGames;

/// <summary>Stands on the footer, and is as large as the window leaves room above it.</summary>
[Element]
public sealed class SlotCabinet : Component
{
    private const float LargestScale = 1.3f;

    /// <summary>Keeps the cabinet's shoulders below the lobby's coin box, which shows above the game.</summary>
    private const float RoomAbove = 50;

    protected override void OnCreated()
    {
        Host.Resized += Fit;
        AtEnd(() => Host.Resized -= Fit);
        Fit();
    }

    private void Fit()
    {
        var room = Node.Parent!.Height + Node.Y;
        Node.Scale = new(MathF.Min(room / (Node.Height + RoomAbove), LargestScale));
    }
}
