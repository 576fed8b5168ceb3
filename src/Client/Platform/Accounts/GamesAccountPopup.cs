namespace Client;

/// <summary>Makes the key that opens the account elsewhere, or takes one that the player has.</summary>
public sealed class GamesAccountPopup : PopUp
{
    const string kChosen = "chosen";

    [Field] Node mChoice = null!, mMade = null!;
    [Field] Button mMake = null!, mEnter = null!, mCopy = null!, mDone = null!, mClose = null!;
    [Field] InputField mTyped = null!;
    [Field] Label mKeyText = null!, mError = null!;

    AccountKey? mKey;
    Action<AccountKey, bool>? mChosen;

    /// <summary>Over when the player has gone; the key is null if he has not chosen one.</summary>
    public static async Task<(AccountKey? Key, bool IsTyped)> Open()
    {
        (AccountKey?, bool) chosen = default;
        Action<AccountKey, bool> choose = (key, isTyped) => chosen = (key, isTyped);
        await UIManager.Instance.Show(ScreenId.GamesAccountPopupId, new() { [kChosen] = choose });
        return chosen;
    }

    public override void OnSetup()
    {
        mMake.Tapped += Make;
        mEnter.Tapped += Enter;
        mCopy.Tapped += () => VLShareUtility.CopyText(mKeyText.Text);
        mDone.Tapped += () => Choose(mKey!, isTyped: false);
        mClose.Tapped += Leave;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet(kChosen, out mChosen);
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
        if (AccountKey.Read(mTyped.Text) is { } key)
        {
            Choose(key, isTyped: true);
            return;
        }
        mError.Text = ScriptLocalization.Get("KEY_UNREADABLE");
        mTyped.Focus();
    }

    void Choose(AccountKey key, bool isTyped)
    {
        mChosen?.Invoke(key, isTyped);
        Leave();
    }

    void Leave() => UIManager.Instance.CloseScreen(id);
}
