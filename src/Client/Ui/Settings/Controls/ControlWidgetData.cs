using Protocol;

namespace Client;

/// <summary>Position of a control in its parent, and its scale.</summary>
public sealed record ControlWidgetData(string Id, Vector2 Position, float Scale)
{
    const float kMinScale = 0.001f;

    /// <summary>Reads a saved placement; null if the text isn't one. If the scale is too small for the control to be seen, uses 1 instead.</summary>
    public static ControlWidgetData? Parse(string id, string text)
    {
        if (Json.ReadObject(text) is not { } saved || saved.GetValueOrDefault("Position") is not Dictionary<string, object?> position) return null;
        float scale = Number(saved, "Scale");
        return new(id, new(Number(position, "x"), Number(position, "y")), scale < kMinScale ? 1 : scale);
    }

    public string ToJson() => Json.Write(new Dictionary<string, object?>
    {
        ["Id"] = Id,
        ["Position"] = new Dictionary<string, object?> { ["x"] = Position.X, ["y"] = Position.Y },
        ["Scale"] = Scale,
    });

    /// <summary>Reads a number; 0 if it is missing or no number.</summary>
    static float Number(Dictionary<string, object?> members, string key)
    {
        object? value = members.GetValueOrDefault(key);
        // Json reads numbers as long or double. Text is convertible as well, but would throw if it contains no number.
        return value is IConvertible number and not string ? number.ToSingle(provider: null) : 0;
    }
}
