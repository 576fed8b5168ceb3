using System.Text.Json.Serialization;

namespace Client;

/// <summary>Keys of the translated texts for a task's room and description, and the numbers that may follow the description.</summary>
public sealed class TaskLocalizationDetail
{
    [JsonPropertyName("tsk_id")] public string TaskId { get; set; } = "";
    [JsonPropertyName("rm_nm")] public string RoomName { get; set; } = "";
    [JsonPropertyName("tsk_desc")] public string TaskDesc { get; set; } = "";

    /// <summary>The first number after the description, such as the 1 in "(1/3)". <see cref="MaxTaskCount"/> is the second one.</summary>
    [JsonPropertyName("min_cnt")] public int MinTaskCount { get; set; }
    [JsonPropertyName("max_cnt")] public int MaxTaskCount { get; set; }

    /// <summary>Modes in which the description includes the number of steps.</summary>
    [JsonPropertyName("sub_md")] public List<int>? SubTaskCntMode { get; set; }

    public string GetTaskRoomName() => ScriptLocalization.Get(RoomName);

    public string GetTaskDesc()
    {
        string description = ScriptLocalization.Get(TaskDesc);
        bool hasCount = MinTaskCount != MaxTaskCount && SubTaskCntMode?.Contains((int)GameManager.GetInstance().Mode) == true;
        return hasCount ? $"{description} ({MinTaskCount}/{MaxTaskCount})" : description;
    }
}
