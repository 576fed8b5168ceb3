using Api;
using Protocol;

namespace Server;

/// <summary>The configuration files that clients can download, by name and label.</summary>
public sealed class ConfigFiles
{
    readonly Dictionary<(string Name, string Label), (string Text, string Hash)> _files;

    public ConfigFiles(GameContent content) => _files = content.Config("labels").GetProperty("files").EnumerateObject()
        .AsParallel()
        .ToDictionary(file => (Path.GetFileName(file.Name), file.Value.GetString()!), file =>
        {
            var text = File.ReadAllText(Path.Combine(content.Folder, "config", file.Name + ".json"));
            return (text, ConfigHash.Of(text)!);
        });

    public IEnumerable<ConfigEntry> Entries => _files.Select(file => new ConfigEntry { Name = file.Key.Name, Label = file.Key.Label, Hash = file.Value.Hash });

    public string? Find(string name, string label) => _files.TryGetValue((name, label), out var file) ? file.Text : null;
}
