using Engine;

namespace cardGames;

/// <summary>Watches the text field on its node for listed words. The first letter of this class's name is the Cyrillic Es: copy it, don't type it.</summary>
[Element]
public sealed class Сensorship : Component
{
    private CensorshipEngine? engine;

    /// <summary>Despite its name, true if the text is clean. It is judged when it is read, because the list can arrive after the last key.</summary>
    public bool Is_censored => engine?.FindBadWord(is_replase: false, Node.Get<TextField>()?.Text ?? "", out _) ?? true;

    protected override void OnStarted() => engine = new(owner: this);
}
