namespace Client;

/// <summary>The tab on which the friends screen opens.</summary>
public sealed class FriendScreenInputData : ScreenInputData
{
    public const int kRequestsTab = 2;

    public int TabIndex, SubTabIndex;
}
