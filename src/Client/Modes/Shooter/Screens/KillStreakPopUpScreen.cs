namespace Client;

/// <summary>Counts my knock-outs in a row.</summary>
public sealed class KillStreakPopUpScreen : ShoutPopUp
{
    static readonly string[] sWords = ["", "", "DOUBLE KILL", "TRIPLE KILL", "QUAD KILL", "PENTA KILL"];

    protected override string WordsFor(Data data)
    {
        if (data.TryGet<bool>("isswo", out var wipedOut) && wipedOut) return ScriptLocalization.Get("SQUAD WIPEOUT");
        int streak = data.TryGet<int>("ksc", out var count) ? count : 0;
        return streak < sWords.Length ? ScriptLocalization.Get(sWords[streak]) : $"{streak} {ScriptLocalization.Get("KILL STREAK")}";
    }
}
