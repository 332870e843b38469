using common.utils;
using Engine;

namespace common.collectibles;

/// <summary>Counts down to the end of the wild card that expires first, on a view that shows several.</summary>
internal sealed class WildCardTimer
{
    private readonly Component owner;
    private readonly Text text;
    private readonly Action ended;
    private Routine? routine;
    private CollectiblesPackModel? first;

    public WildCardTimer(Component owner, Text text, Action ended)
    {
        (this.owner, this.text, this.ended) = (owner, text, ended);
        var background = BackgroundController.Instance;
        background.OnBackFromBackground += OnBackFromBackground;
        owner.AtEnd(() => background.OnBackFromBackground -= OnBackFromBackground);
    }

    /// <param name="packs">The soonest first.</param>
    public void Start(IReadOnlyList<CollectiblesPackModel> packs)
    {
        first = packs.FirstOrDefault();
        Restart();
    }

    /// <summary>Takes the time anew: routines end while their node is hidden.</summary>
    public void Restart()
    {
        routine?.Stop();
        if (first != null && owner.Node.IsActive)
            routine = owner.Run(DateUtils.RunTimer72FormatTill(first.packExpirationDateTime, text, "", ended));
    }

    private void OnBackFromBackground(bool timedOut, TimeSpan awayTime) => Restart();
}
