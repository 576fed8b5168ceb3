using System.Collections.Concurrent;
using System.Text.Json;

namespace Server;

/// <summary>The game's tables as the server reads them: `rules` that only it sees, `config` that it shares with the client.</summary>
public sealed class GameContent(string contentFolder)
{
    static readonly JsonSerializerOptions kOptions = new(JsonSerializerDefaults.Web) { ReadCommentHandling = JsonCommentHandling.Skip };

    readonly ConcurrentDictionary<string, JsonElement> _files = new();

    public string Folder { get; } = contentFolder;

    /// <summary>The tables of `rules`.</summary>
    public Rulebook Rules { get; } = Rulebook.In(Path.Combine(contentFolder, "rules"));

    /// <summary>A configuration file, such as "jsons/heros".</summary>
    public JsonElement Config(string name) => Read($"config/{name}.json");

    /// <summary>A configuration file as a record; names are matched without regard to case.</summary>
    public T Config<T>(string name) => As<T>(Config(name), name);

    /// <summary>What players read, in the language in which bots talk.</summary>
    public JsonElement Texts(string file) => Read($"texts/en/{file}.json");

    public static T As<T>(JsonElement element, string name) =>
        element.Deserialize<T>(kOptions) ?? throw new InvalidDataException($"{name} is empty");

    JsonElement Read(string file) => _files.GetOrAdd(file, _ =>
    {
        using var document = JsonDocument.Parse(File.ReadAllBytes(Path.Combine(Folder, file)));
        return document.RootElement.Clone();
    });
}
