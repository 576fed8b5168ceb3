using Protocol;

namespace Client;

/// <summary>Where a control stands in its parent, and how big it is.</summary>
public sealed record ControlWidgetData(string Id, Vector2 Position, float Scale)
{
    const float kSmallest = 0.001f;

    /// <summary>None for a text that is no placement; one that would be too small to see has its normal size.</summary>
    public static ControlWidgetData? Parse(string id, string text)
    {
        if (Json.ReadObject(text) is not { } kept || kept.GetValueOrDefault("Position") is not Dictionary<string, object?> position) return null;
        float scale = Number(kept, "Scale");
        return new(id, new(Number(position, "x"), Number(position, "y")), scale < kSmallest ? 1 : scale);
    }

    public string ToJson() => Json.Write(new Dictionary<string, object?>
    {
        ["Id"] = Id,
        ["Position"] = new Dictionary<string, object?> { ["x"] = Position.X, ["y"] = Position.Y },
        ["Scale"] = Scale,
    });

    static float Number(Dictionary<string, object?> members, string key) =>
        members.GetValueOrDefault(key) is IConvertible value and not string ? value.ToSingle(null) : 0;
}
