namespace Client;

/// <summary>The card of a hero who can fill a gap.</summary>
public sealed class QuickFillupWithAvatar : Component
{
    [Field] Button mFillupbtn = null!;
    [Field] Image imgAvatar = null!;
    [Field] Label txtMsg = null!;

    public void SetFillUp(Color color, string name, Action<string> callBack)
    {
        mFillupbtn.Color = color;
        txtMsg.Text = name;
        IconManager.Instance.SetHeroIcon(imgAvatar, name, true);
        mFillupbtn.Tapped += () => callBack(name);
    }
}
