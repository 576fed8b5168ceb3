using Api;
using Protocol;

namespace Server;

/// <summary>The configuration files that clients can download, by name and label.</summary>
public sealed class ConfigFiles
{
    readonly Dictionary<(string Name, string Label), (string Text, string Hash)> _files;

    public ConfigFiles(GameContent content)
    {
        // The name of each entry is the path of a file without its extension, and the value is the file's label.
        var entries = content.Config("labels").GetProperty("files").EnumerateObject();
        _files = entries.AsParallel().ToDictionary(
            entry => (Path.GetFileName(entry.Name), entry.Value.GetString()!),
            entry => Load(Path.Combine(content.Folder, "config", entry.Name + ".json")));
    }

    public IEnumerable<ConfigEntry> Entries => _files.Select(file => new ConfigEntry { Name = file.Key.Name, Label = file.Key.Label, Hash = file.Value.Hash });

    public string? Find(string name, string label) => _files.TryGetValue((name, label), out var file) ? file.Text : null;

    static (string Text, string Hash) Load(string path)
    {
        var text = File.ReadAllText(path);
        return (text, ConfigHash.Of(text)!);
    }
}
