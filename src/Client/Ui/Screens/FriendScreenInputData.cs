namespace Client;

/// <summary>On which tab the friends screen opens.</summary>
public sealed class FriendScreenInputData : ScreenInputData
{
    public int TabIndex, SubTabIndex;
}
