using Engine;

namespace LocalServer;

/// <summary>A file of lines "NAME = SOURCE", by which a hosted folder offers the program's own files without a copy of them.</summary>
internal static class LinkList
{
    public const string FileName = "links.txt";

    /// <summary>Maps each name, relative to the list's folder, to its file below <paramref name="content"/>.</summary>
    /// <exception cref="InvalidDataException">A line is malformed or names no file.</exception>
    public static Dictionary<string, string> Read(string list, string content)
    {
        var links = new Dictionary<string, string>();
        foreach (var (index, line) in File.ReadAllLines(list).Index())
        {
            if (string.IsNullOrWhiteSpace(line) || line.StartsWith('#'))
                continue;
            var place = $"{list}({index + 1})";
            if (line.Split('=', StringSplitOptions.TrimEntries) is not [var name, var source] || PathBelow.Leaves(name) || PathBelow.Leaves(source))
                throw new InvalidDataException($"{place}: write NAME = SOURCE, with paths that lead downwards, instead of '{line}'.");
            var files = Matching(Path.Combine(content, source));
            if (files.Length == 0)
                throw new InvalidDataException($"{place}: there is no file '{source}' in {content}.");
            var isFolder = name.EndsWith('/');
            if (files.Length > 1 && !isFolder)
                throw new InvalidDataException($"{place}: '{source}' means {files.Length} files; end '{name}' with a slash to make it their folder.");
            foreach (var file in files)
                links[isFolder ? name + Path.GetFileName(file) : name] = file;
        }
        return links;
    }

    private static string[] Matching(string pattern)
    {
        if (File.Exists(pattern))
            return [pattern];
        var folder = Path.GetDirectoryName(pattern);
        return Directory.Exists(folder) ? Directory.GetFiles(folder, Path.GetFileName(pattern)) : [];
    }
}
