namespace Client;

/// <summary>Card in the quick chat for a hero, or for the player who has this hero. A tap puts the name into the gap of a phrase.</summary>
public sealed class QuickFillupWithAvatar : Component
{
    [Field] Button mFillupbtn = null!;
    [Field] Image imgAvatar = null!;
    [Field] Label txtMsg = null!;

    /// <param name="player">Name of the player who has this hero; empty if there is none.</param>
    public void SetFillUp(Color color, string name, string player, Action callBack)
    {
        mFillupbtn.Color = color;
        txtMsg.Text = player.Length > 0 ? Label.Escape(player) : name;
        IconManager.Instance.SetHeroIcon(imgAvatar, name, isProfile: true);
        mFillupbtn.Tapped += callBack;
    }
}
