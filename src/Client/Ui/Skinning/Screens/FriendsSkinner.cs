namespace Client;

/// <summary>Dresses the friends button, which also counts who is online.</summary>
public sealed class FriendsSkinner : WidgetSkinner
{
    [Field] Label? friendsOnlineTxt;
}
