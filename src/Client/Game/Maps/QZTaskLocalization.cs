/*
 * Loads the task terms on first use into one shared instance, and finds a task's entry by
 * searching the list for its id.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>The configuration file with the terms for tasks.</summary>
public sealed class QZTaskLocalization
{
    public const string JSONFileName = "jsons/zor_taskLocalization", RootKey = "zor_taskLocalization";

    static QZTaskLocalization? _instance;

    [JsonPropertyName(RootKey)] public List<TaskLocalizationDetail> TaskLocalization { get; set; } = [];

    public static QZTaskLocalization GetInstance() => _instance ?? Load();
    /// <summary>
    /// Replaces the shared instance on each call, so references fetched earlier keep pointing to
    /// the former one.
    /// </summary>
    public static QZTaskLocalization Load() => _instance = ConfigFile.Read<QZTaskLocalization>(JSONFileName);

    /// <summary>
    /// The first entry wins if an id occurs twice. An unknown id gives null, which the lookups
    /// below pass on.
    /// </summary>
    public TaskLocalizationDetail? GetDetailsForTask(string taskId) => TaskLocalization.Find(task => task.TaskId == taskId);
    public string? GetTaskDescFor(string taskId) => GetDetailsForTask(taskId)?.GetTaskDesc();
    public string? RoomName(string taskId) => GetDetailsForTask(taskId)?.GetTaskRoomName();
}
