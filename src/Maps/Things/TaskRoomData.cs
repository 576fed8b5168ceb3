using System.Numerics;
using System.Text.Json.Serialization;

namespace Maps;

/// <summary>A thing that players can use, and the task that it belongs to.</summary>
public sealed class TaskRoomData
{
    /// <summary>Task id of the thing that calls everybody together, such as a bell.</summary>
    public const string kBell = "-1";

    public string Kind { get; init; } = "";
    [JsonPropertyName("task")] public string TaskId { get; init; } = "";
    [JsonPropertyName("location")] public string? LocationId { get; init; }
    [JsonPropertyName("room")] public int RoomId { get; init; }
    /// <summary>The only mode that has this thing; null if all have it.</summary>
    public string? Only { get; init; }
    /// <summary>On the island: number of the mini-game with which the task is done.</summary>
    public int? Game { get; init; }
    public MapBox Box { get; init; }
    public string? Art { get; init; }

    /// <summary>Image shown to players who have done their task there; null if it stays the same.</summary>
    public string? Done { get; init; }

    /// <summary>
    /// Position of the image; null for the middle of the box. A bell without an image or position of its own has those of the map object "mEmergencyObject".
    /// </summary>
    public Vector2? At { get; init; }

    /// <summary>True if the image lies on the ground.</summary>
    public bool Flat { get; init; }
}
