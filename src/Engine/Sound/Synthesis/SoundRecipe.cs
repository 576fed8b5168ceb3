using System.Text.Json;

namespace Engine;

/// <summary>Base class for the recipes from which sounds are rendered.</summary>
abstract class SoundRecipe(string name, JsonElement json)
{
    protected readonly SoundEcho? Echo = json.TryGetProperty("echo", out var echo) ? new(echo) : null;
    protected readonly SoundRoom? Room = json.TryGetProperty("room", out var room) ? new(room) : null;
    protected readonly double Gain = SoundJson.Factor(decibels: json.Number("gain", absent: 0));

    public string Name { get; } = name;

    /// <summary>Number of variants, one of which is chosen at random each time.</summary>
    public int Takes { get; } = (int)json.Number("variants", absent: 1);

    /// <summary>Length in seconds, with a loop played once.</summary>
    public abstract float Length { get; }

    /// <summary>Samples until echo and reverb have faded.</summary>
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
