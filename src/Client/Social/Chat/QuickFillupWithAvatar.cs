namespace Client;

/// <summary>The card of a hero who can fill a gap, and of the player who is him just now.</summary>
public sealed class QuickFillupWithAvatar : Component
{
    [Field] Button mFillupbtn = null!;
    [Field] Image imgAvatar = null!;
    [Field] Label txtMsg = null!;

    /// <param name="player">Empty where nobody plays him.</param>
    public void SetFillUp(Color color, string name, string player, Action callBack)
    {
        mFillupbtn.Color = color;
        txtMsg.Text = player.Length > 0 ? Label.Escape(player) : name;
        IconManager.Instance.SetHeroIcon(imgAvatar, name, true);
        mFillupbtn.Tapped += callBack;
    }
}
