using Engine;

namespace Velmora.Bits.SharedAssets;

/// <summary>A template together with a share of its bundle, without which its pictures and parts would not be found.</summary>
public sealed class BundledTemplate(Template template, Bundle bundle) : IDisposable
{
    /// <summary>Whole only until this object is disposed.</summary>
    public Template Template => template;

    /// <summary>The new node holds the bundle for as long as it lives, also after this object has been disposed.</summary>
    public Node Open(Node parent)
    {
        var node = template.Open(parent);
        node.AtEnd(bundle.Share().Dispose);
        return node;
    }

    public void Dispose() => bundle.Release();
}

public static class BundleTemplates
{
    /// <returns>Null if the bundle has no template.</returns>
    public static Template? FirstTemplate(this Bundle bundle, Host host) =>
        bundle.TemplateFiles().FirstOrDefault() is { } file ? bundle.TemplateOf(file, host) : null;

    internal static IEnumerable<string> FilesIn(this Bundle bundle, string folder) =>
        bundle.Files.Where(file => file.StartsWith(folder + "/", StringComparison.OrdinalIgnoreCase));

    internal static IEnumerable<string> TemplateFiles(this Bundle bundle) =>
        bundle.FilesIn("templates").Where(file => file.EndsWith(".xml", StringComparison.OrdinalIgnoreCase));

    internal static Template TemplateOf(this Bundle bundle, string file, Host host) => host.Templates.Find(Path.ChangeExtension(bundle.NameOf(file)!, null));

    /// <summary>Reads something from a template's nodes without bringing them to life.</summary>
    internal static T Inspect<T>(this Template template, Func<Node, T> read)
    {
        var outOfTree = new Node(Host.Current);
        try
        {
            return read(template.Open(outOfTree));
        }
        finally
        {
            outOfTree.DestroyNow();
        }
    }
}
