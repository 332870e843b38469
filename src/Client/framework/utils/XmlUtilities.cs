using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Serialization;
using Engine;

namespace Velmora.Bits.SharedAssets;

/// <summary>Reads XML that was written by hand. Errors are logged and raised again. Document type definitions are refused, since the text is downloaded.</summary>
public static partial class XmlUtilities
{
    /// <summary>Escapes bare ampersands, and drops what stands before the first tag and after the last.</summary>
    public static string EncodeAmp(string rawString)
    {
        var text = BareAmpersand().Replace(rawString, "&amp;");
        text = text[Math.Max(0, text.IndexOf('<'))..];
        var last = text.LastIndexOf('>');
        return last >= 1 ? text[..(last + 1)] : text;
    }

    public static XmlDocument CreateDoc(string xmlString) => LogErrors("xml string to XmlDocument error:", () =>
    {
        var document = new XmlDocument();
        document.Load(XmlReader.Create(new StringReader(xmlString)));
        return document;
    });

    public static T ParseXmlString<T>(string xmlString) => LogErrors("", () => Deserialize<T>(XmlReader.Create(new StringReader(xmlString))));

    public static T ParseXmlDoc<T>(XmlDocument xmlDoc) => LogErrors("Parse XmlDocument error:", () => Deserialize<T>(new XmlNodeReader(xmlDoc)));

    private static T Deserialize<T>(XmlReader reader)
    {
        using (reader)
            return (T)new XmlSerializer(typeof(T)).Deserialize(reader)!;
    }

    private static T LogErrors<T>(string prefix, Func<T> read)
    {
        try
        {
            return read();
        }
        catch (Exception e)
        {
            Host.Current.Log.Error(prefix + e);
            throw;
        }
    }

    [GeneratedRegex("&(?!(amp|apos|quot|lt|gt);)")]
    private static partial Regex BareAmpersand();
}
