using Engine;

namespace Gallery;

/// <summary>
/// The steps of a scene that is written as a template:
/// <c>&lt;Sample&gt; &lt;Question/&gt; &lt;step name="Say yes" click="Yes"/&gt; &lt;/Sample&gt;</c>
/// </summary>
[Element]
public sealed class Sample : Component
{
    public List<SampleStep> Step { get; set; } = [];

    internal void Name(Stage stage)
    {
        foreach (var step in Step)
            stage.Step(step.Name, () => step.Play(stage.Host));
    }
}

/// <summary>Does what is set, in this order.</summary>
public sealed class SampleStep
{
    public string Name { get; set; } = "";

    /// <summary>An operation, as an event names it.</summary>
    public Action? Call { get; set; }

    public Node? Click { get; set; }

    /// <summary>Text for what is selected then.</summary>
    public string Type { get; set; } = "";

    internal void Play(HeadlessHost host)
    {
        Call?.Invoke();
        if (Click != null)
            host.Click(Click);
        if (Type != "")
            host.Type(Type);
    }
}
