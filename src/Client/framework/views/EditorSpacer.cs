using Engine;

namespace Velmora.Bits.SharedAssets;

/// <summary>Carries a note in a template, and is gone as soon as its screen opens.</summary>
[Element]
public sealed class EditorSpacer : Component
{
    public string Note = "LOL";

    protected override void OnCreated() => DestroyNow();
}
