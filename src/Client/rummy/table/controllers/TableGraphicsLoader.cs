using common;
using Engine;
using rummy.models;

namespace rummy.controllers;

/// <summary>Loads the pictures of a table and of its cards.</summary>
public class TableGraphicsLoader : Component
{
    public static TableGraphicsLoader Instance => Singles.Get<TableGraphicsLoader>();

    /// <summary>The path of a picture that replaces the table's own, such as that of a timed event; empty for none.</summary>
    public string OverideTableGraphic { get; set; } = "";

    protected override void OnCreated() => Singles.First(this);

    /// <summary>Raised when the picture of a table has been asked for; the way to the table does not wait for its arrival.</summary>
    public event Action<bool, IRummyMatch>? OnGraphicsLoaded;

    public Action? CancelDelegate { get; set; }

    public bool CardsLoaded { get; private set; }

    public void LoadCardsGraphics() => NotBuilt.Yet();

    public void LoadTableSprites(IRummyMatch match)
    {
        NotBuilt.Yet();
        Host.Raise(OnGraphicsLoaded, true, match);
    }
}
