namespace Client;

/// <summary>Applies the skin to the friends button, which also shows how many friends are online.</summary>
public sealed class FriendsSkinner : WidgetSkinner
{
    [Field] Label? friendsOnlineTxt;
}
