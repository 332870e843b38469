/*
 * Gives the template tests small components to fill: visuals that draw nothing, and a view whose
 * operations write what they were asked into the list Told. A press or hold on a Knob goes through
 * the host's Raise to whatever a template bound to the event, and a test then reads the outcome
 * from Told.
 */
using System.Numerics;
using SkiaSharp;

namespace Engine.Tests;

// Elements for the templates of these tests.

[Element(Content = nameof(Words))]
public class Label : Visual
{
    public string Words { get; set; } = "";
    public SKColorF Ink { get; set; }
    public float Letters { get; set; }
    public FontStyle Weight;
    public Vector2 Gap;
    public Shade? Shade;

    protected internal override void Draw(Painter painter) { }
}

public enum FontStyle { Medium, Bold }

public sealed record Shade(SKColorF Color, float Width = 2);

[Element]
public sealed class Knob : Visual
{
    public Label? Label;

    public event Action? Click;
    public event Action<int>? Held;

    public void Press() => Node.Host.Raise(Click);

    public void Hold(int seconds) => Node.Host.Raise(Held, seconds);

    protected internal override void Draw(Painter painter) { }
}

[Element]
public abstract class View : Component
{
    public List<string> Told = [];

    public void Close() => Told.Add("close");

    public void Show(int tab) => Told.Add($"show {tab}");
}

public sealed class AskView : View
{
    public Label m_title = null!;
    public Knob m_yes = null!;
    /// <summary>
    /// Nullable, so a template may leave it out, whereas a missing m_title or m_yes is reported as
    /// a fault.
    /// </summary>
    public Node? m_extra;
    public Knob[] m_keys = [];
    public Template? m_row;
    public List<Prize> m_prizes = [];

    /// <summary>
    /// Reads m_title, so it works only if the template has filled the field before this call.
    /// </summary>
    protected internal override void OnCreated() => Told.Add($"created with {m_title.Words}");
}

public sealed class Prize
{
    public int Coins { get; init; }
    public Node? Shown { get; init; }
    public List<string> Notes { get; init; } = [];
}

/// <summary>Not open to templates.</summary>
public sealed class Cashier : Component;
