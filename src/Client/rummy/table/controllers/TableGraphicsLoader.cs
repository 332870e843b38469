using Engine;

namespace rummy.controllers;

/// <summary>Loads the pictures of a table and of its cards.</summary>
public class TableGraphicsLoader : Component
{
    public static TableGraphicsLoader Instance => Singles.Get<TableGraphicsLoader>();

    /// <summary>The path of a picture that replaces the table's own, such as that of a timed event; empty for none.</summary>
    public string OverideTableGraphic { get; set; } = "";

    protected override void OnCreated() => Singles.First(this);
}
