using System.Text.Json;

namespace Engine;

/// <summary>Reads the fields of a sound recipe.</summary>
static class SoundJson
{
    public static double Number(this JsonElement json, string name, double absent) =>
        json.TryGetProperty(name, out var value) ? value.GetDouble() : absent;

    /// <summary>Reads a number from a list, which may be too short or missing.</summary>
    public static double NumberAt(this JsonElement json, string name, int index, double absent = 0) =>
        json.TryGetProperty(name, out var list) && index < list.GetArrayLength() ? list[index].GetDouble() : absent;

    public static double Factor(double decibels) => Math.Pow(10, decibels / 20);

    /// <summary>Reads a note: a MIDI number, or a name such as C4, F#5 or Bb3.</summary>
    public static double Note(JsonElement json) => json.ValueKind == JsonValueKind.Number ? json.GetDouble() : Note(json.GetString()!);

    public static double Note(string name)
    {
        // Each character of this text is a semitone: the spaces are the black keys.
        int steps = "C D EF G A B".IndexOf(name[0]), octaveAt = 1;
        if (steps < 0) throw new FormatException($"'{name}' is no note");
        if (name[1] == '#')
        {
            steps++;
            octaveAt = 2;
        }
        else if (name[1] == 'b')
        {
            steps--;
            octaveAt = 2;
        }
        // MIDI counts the notes from C-1.
        return steps + 12 * (int.Parse(name[octaveAt..], System.Globalization.CultureInfo.InvariantCulture) + 1);
    }
}
