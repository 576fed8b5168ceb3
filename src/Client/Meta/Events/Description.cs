using Client;

namespace VelMora.Core;

/// <summary>The lines that tell of an event: its game, what happens there, and what can be won.</summary>
public sealed record Description(IReadOnlyList<string> DescriptionList)
{
    public string EventGameName => Line(0);
    public string EventGameDesc => Line(1);
    public string RewardHeaderDesc => Line(2);

    string Line(int index) => index < DescriptionList.Count ? ScriptLocalization.Get(DescriptionList[index]) : "";
}
