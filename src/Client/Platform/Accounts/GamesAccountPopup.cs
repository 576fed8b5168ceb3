namespace Client;

/// <summary>Makes the key that opens the account elsewhere, or takes one that the player has.</summary>
public sealed class GamesAccountPopup : PopUp
{
    [Field] Node mChoice = null!, mMade = null!;
    [Field] Button mMake = null!, mEnter = null!, mCopy = null!, mDone = null!, mClose = null!;
    [Field] InputField mTyped = null!;
    [Field] Label mKeyText = null!, mError = null!;

    AccountKey? mKey;

    public static void Open() => UIManager.Instance.QueuePush(ScreenId.GamesAccountPopupId);

    public override void OnSetup()
    {
        mMake.Tapped += Make;
        mEnter.Tapped += Enter;
        mCopy.Tapped += () => VLShareUtility.CopyText(mKeyText.Text);
        mDone.Tapped += () => Link(mKey!, isTyped: false);
        mClose.Tapped += Leave;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        mError.Text = "";
    }

    public override void OnPop() => PopFinished();

    /// <summary>Counts only when the player says that he has kept it.</summary>
    void Make()
    {
        mKey = AccountKey.Make();
        mKeyText.Text = mKey.ToString();
        (mChoice.Active, mMade.Active) = (false, true);
    }

    void Enter()
    {
        if (AccountKey.Read(mTyped.Text) is { } key) Link(key, isTyped: true);
        else mError.Text = ScriptLocalization.Get("KEY_UNREADABLE");
    }

    void Link(AccountKey key, bool isTyped) => QZSocialAccountManager.Instance.LinkSocialAccount(key, isTyped, _ => Leave());

    void Leave() => UIManager.Instance.CloseScreen(id);
}
