/*
 * Presents an unlocked store item on an avatar, with its name and the number of wins that earned
 * it. Open packs the item id and the win count into the screen data as strings, and OnPush reads
 * them back under the same keys before it looks the item up and fills the labels. The item found
 * stays in mStoreItem, because the view button needs its type and id after it has closed the
 * popup.
 */
using QZ_MiniTasks;
using QZ_UIScreens;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Congratulates the player on an item that was unlocked by winning Playground matches. Nothing opens the popup at present.</summary>
public sealed class RewardUnlockedPopup : PopUp
{
    const string kItem = "id", kWins = "cond", kOne = "1";

    [Field] Label m_congratsText = null!;
    [Field] Label m_winCountText = null!;
    [Field] Label m_unlockedText = null!;
    [Field] Label m_rewardName = null!;
    [Field] Button m_viewBtn = null!;
    [Field] Button m_closeBtn = null!;
    [Field] AvatarHolderWithBase m_avatarHolder = null!;
    [Sound] string m_buttonClickClip = "Click_Default";

    StoreItem? mStoreItem;

    /// <param name="condition">Number of wins that unlocked the item.</param>
    public static void Open(string itemId, string condition) =>
        UIManager.Instance.QueuePush(ScreenId.RewardUnlockPopupId, new() { [kItem] = itemId, [kWins] = condition });

    public override void OnSetup()
    {
        m_viewBtn.Tapped += OnViewBtnClicked;
        m_closeBtn.Tapped += OnCloseBtnClicked;
    }

    public override void OnPush(Data data)
    {
        // Reported before the content is filled in, so that for an unknown item the request to
        // close comes after the push has finished.
        PushFinished();
        ShowRewardUnlockedPopup(data.Get<string>(kItem)!, data.Get<string>(kWins)!);
    }

    public override void OnPop() => PopFinished();

    void ShowRewardUnlockedPopup(string rewardId, string condition)
    {
        mStoreItem = Store.GetCustomizeStoreItems().Find(item => item.Id == rewardId);
        if (mStoreItem is null)
        {
            // An item that the client doesn't know can't be shown.
            OnCloseBtnClicked();
            return;
        }
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.RewardEarnedClip);
        m_congratsText.Text = CONGRATULATIONS.ToUpperInvariant();
        // The count is compared as text: "1" picks the singular sentence, while "5" picks the
        // plural one with 5 filled in.
        m_winCountText.Text = ScriptLocalization.Format(condition == kOne ? "SQUID_WIN_SING_COUNT" : "SQUID_WIN_COUNT", condition);
        m_unlockedText.Text = UNLOCKED;
        m_rewardName.Text = mStoreItem.Name.ToUpperInvariant();
        m_avatarHolder.InitializeAvatarWithBase(mStoreItem, loop: false);
    }

    void OnViewBtnClicked() => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(m_viewBtn.Node, m_buttonClickClip, () =>
    {
        OnCloseBtnClicked();
        // Skins, hats and pets lead to their own store category. An item of another type opens the
        // skins, although its own id is still passed on.
        var category = mStoreItem!.ItemType is StoreItemType.Skin or StoreItemType.Hat or StoreItemType.Pet ? mStoreItem.ItemType : StoreItemType.Skin;
        QZUIManager.Instance.GoToStore(category, mStoreItem.Id, dailyLoginCustimzationDeeplink: false);
    });

    void OnCloseBtnClicked() => UIManager.Instance.CloseScreen(id);
}
