using System.Text.Json;

namespace Server.Rooms;

/// <summary>The name of each task, and of the room where it is done.</summary>
public sealed class TaskBook
{
    readonly Dictionary<string, (string Room, string What)> mTexts = [];

    public TaskBook(GameContent content)
    {
        foreach (JsonElement text in content.Config("jsons/zor_taskLocalization").GetProperty("zor_taskLocalization").EnumerateArray())
            mTexts[text.GetProperty("tsk_id").GetString()!] = (text.GetProperty("rm_nm").GetString()!, text.GetProperty("tsk_desc").GetString()!);
    }

    public (string Room, string What) Of(string id) => mTexts.GetValueOrDefault(id, ("", ""));
}
