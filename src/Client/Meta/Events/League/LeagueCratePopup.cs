/*
 * Opens a popup for one crate and fills it from the data it was pushed with. Open queues the
 * screen with the crate and the league's images under two keys, and OnPush reads them back under
 * the same keys. The close button and a push with missing data both end in OnClose.
 */
using System.Globalization;

namespace Client;

/// <summary>Popup that shows what a league crate contains.</summary>
public sealed class LeagueCratePopup : PopUp
{
    const string kCrate = "crateData", kLook = "tlUIData";

    [Field] Label mName = null!;
    [Field] Panel mBoard = null!;
    [Field] Image mCrate = null!;
    [Field] Image mShield = null!;
    [Field] Label mCards = null!;
    [Field] Label mGold = null!;
    [Field] Label mGems = null!;
    [Field] Label mKeys = null!;
    [Field] Node mImmunity = null!;
    [Field] Button mCloseBtn = null!;

    public static void Open(CrateData crate, TrophyLeagueUIData look) =>
        UIManager.Instance.QueuePush(ScreenId.LeagueCratePopup, new() { [kCrate] = crate, [kLook] = look });

    public override void OnSetup() => mCloseBtn.Tapped += OnClose;

    public override void OnPush(Data data)
    {
        // Comes before the data check, so the push is also reported as finished when the popup
        // closes at once.
        PushFinished();
        data.TryGet(kCrate, out CrateData? crate);
        data.TryGet(kLook, out TrophyLeagueUIData? look);
        // Without the crate and its images there is nothing to show.
        if (crate == null || look == null)
        {
            OnClose();
            return;
        }
        mName.Text = ScriptLocalization.Get(crate.Name).ToUpperInvariant();
        SetBG(crate.Rarity);
        SetGuranteedReward(crate);
        SetupCrateState(look);
    }

    public override void OnPop() => PopFinished();

    void OnClose() => UIManager.Instance.CloseScreen(id);

    void SetBG(string m_rarity) => mBoard.ShowRarity(m_rarity);

    void SetupCrateState(TrophyLeagueUIData trophyLeagueUIData)
    {
        mCrate.Sprite = trophyLeagueUIData.CloseCrateSprite;
        mShield.Sprite = trophyLeagueUIData.LeagueSprite;
    }

    void SetGuranteedReward(CrateData m_crateData)
    {
        Show(mCards, m_crateData.CardCount);
        Show(mGold, m_crateData.GoldCount);
        Show(mGems, m_crateData.GemsCount);
        Show(mKeys, m_crateData.CrateKeyCount);
        // Immunity is a flag without an amount, so its node is switched directly instead of
        // through Show.
        mImmunity.Active = m_crateData.trophyImmunity;
    }

    /// <summary>
    /// Hides the label's parent, so what lies beside the number disappears with it: an amount of 0
    /// hides the group, and 3 shows it with "3". The label therefore needs a parent node.
    /// </summary>
    static void Show(Label count, int amount)
    {
        count.Node.Parent!.Active = amount > 0;
        count.Text = amount.ToString(CultureInfo.InvariantCulture);
    }
}
