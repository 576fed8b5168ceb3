namespace Client;

/// <summary>The tab on which the friends screen opens.</summary>
public sealed class FriendScreenInputData : ScreenInputData
{
    /// <summary>Value of <see cref="SubTabIndex"/> for the friend requests.</summary>
    public const int kRequestsTab = 2;

    public int TabIndex, SubTabIndex;
}
