using Client;

namespace VelMora.Core;

/// <summary>The texts that describe an event: the name of its game, what happens there, and the heading of the rewards.</summary>
public sealed record Description(IReadOnlyList<string> DescriptionList)
{
    public string EventGameName => Line(0);
    public string EventGameDesc => Line(1);
    public string RewardHeaderDesc => Line(2);

    string Line(int index) => index < DescriptionList.Count ? ScriptLocalization.Get(DescriptionList[index]) : "";
}
