using System.Text.Json;

namespace Engine;

/// <summary>Tells how to make a sound.</summary>
abstract class SoundRecipe(string name, JsonElement json)
{
    protected readonly SoundEcho? Echo = json.TryGetProperty("echo", out var echo) ? new(echo) : null;
    protected readonly SoundRoom? Room = json.TryGetProperty("room", out var room) ? new(room) : null;
    protected readonly double Gain = SoundJson.Factor(json.Number("gain", 0));

    public string Name { get; } = name;

    /// <summary>How many versions there are to choose from by chance.</summary>
    public int Takes { get; } = (int)json.Number("variants", 1);

    /// <summary>Seconds; of a looping sound one round.</summary>
    public abstract float Length { get; }

    protected int Tail => SoundClip.At((Echo?.Tail ?? 0) + (Room?.Tail ?? 0));

    public static SoundRecipe Read(string name, string text)
    {
        using var json = JsonDocument.Parse(text, new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        return json.RootElement.TryGetProperty("patterns", out _)
            ? new MusicRecipe(name, json.RootElement)
            : new EffectRecipe(name, json.RootElement);
    }

    public abstract SoundClip Render(int take);
}
