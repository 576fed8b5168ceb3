namespace Client;

/// <summary>Applies the skin to the friends button.</summary>
public sealed class FriendsSkinner : WidgetSkinner
{
    [Field] Label? friendsOnlineTxt;
}
