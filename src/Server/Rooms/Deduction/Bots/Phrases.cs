using System.Text.Json;

namespace Server.Rooms.Deduction.Bots;

/// <summary>The lines of a quick chat by their ids.</summary>
sealed class Phrases
{
    readonly Dictionary<string, string> mLines = [];

    public Phrases(GameContent content, string chat)
    {
        foreach (JsonElement group in content.Config($"jsons/{chat}").GetProperty(chat).EnumerateArray())
            foreach (JsonElement line in group.GetProperty("subcat").EnumerateArray())
                mLines[line.GetProperty("sid").GetString()!] = line.GetProperty("msg").GetString()!;
    }

    public string this[string id] => mLines[id];
}
