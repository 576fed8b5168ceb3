namespace Client;

/// <summary>Dresses the friends button, which also counts who is online.</summary>
public sealed class FriendsSkinner : WidgetSkinner
{
    [Field] Label? friendsOnlineTxt;

    public void ShowOnline(int friends)
    {
        if (friendsOnlineTxt != null) friendsOnlineTxt.Text = friends.ToString(System.Globalization.CultureInfo.InvariantCulture);
    }
}
