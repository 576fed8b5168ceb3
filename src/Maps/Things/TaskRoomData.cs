using System.Numerics;
using System.Text.Json.Serialization;

namespace Maps;

/// <summary>A thing that the use button works on, and the task that it is for.</summary>
public sealed class TaskRoomData
{
    /// <summary>The task of what calls everybody: the bell of a house, the buzzer of the island.</summary>
    public const string kBell = "-1";

    public string Kind { get; init; } = "";
    [JsonPropertyName("task")] public string TaskId { get; init; } = "";
    [JsonPropertyName("location")] public string? LocationId { get; init; }
    [JsonPropertyName("room")] public int RoomId { get; init; }
    public string? Only { get; init; }
    public int? Game { get; init; }
    public MapBox Box { get; init; }
    public string? Art { get; init; }

    /// <summary>Its picture for whoever has done his task there; none where it stays the same.</summary>
    public string? Done { get; init; }
    public Vector2? At { get; init; }
    public bool Flat { get; init; }
}
