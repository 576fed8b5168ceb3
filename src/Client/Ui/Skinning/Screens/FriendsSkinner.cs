namespace Client;

/// <summary>Applies the skin to the friends button.</summary>
public sealed class FriendsSkinner : WidgetSkinner
{
    /// <summary>Shows how many friends are online. The skin doesn't change it.</summary>
    [Field] Label? friendsOnlineTxt;
}
