using System.Collections.Concurrent;
using System.Text.Json;

namespace Server;

/// <summary>The game's content as the server reads it: the tables of `rules`, the configuration files and the texts.</summary>
public sealed class GameContent(string contentFolder)
{
    static readonly JsonSerializerOptions kOptions = new(JsonSerializerDefaults.Web) { ReadCommentHandling = JsonCommentHandling.Skip };

    readonly ConcurrentDictionary<string, JsonElement> _files = new();

    public string Folder { get; } = contentFolder;

    public Rulebook Rules { get; } = Rulebook.In(Path.Combine(contentFolder, "rules"));

    /// <summary>A configuration file, such as "jsons/heros".</summary>
    public JsonElement Config(string name) => Read($"config/{name}.json");

    /// <summary>A configuration file, converted to a record. Upper and lower case don't matter in names.</summary>
    public T Config<T>(string name) => As<T>(Config(name), name);

    /// <summary>A file with texts for players, in the language that bots speak.</summary>
    public JsonElement Texts(string file) => Read($"texts/en/{file}.json");

    public static T As<T>(JsonElement element, string name) =>
        element.Deserialize<T>(kOptions) ?? throw new InvalidDataException($"{name} is empty");

    JsonElement Read(string file) => _files.GetOrAdd(file, _ =>
    {
        using var document = JsonDocument.Parse(File.ReadAllBytes(Path.Combine(Folder, file)));
        return document.RootElement.Clone();
    });
}
