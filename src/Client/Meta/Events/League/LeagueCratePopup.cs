using System.Globalization;

namespace Client;

/// <summary>What a crate of the league holds, before the player has climbed up to it.</summary>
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

    public override void OnSetup() => mCloseBtn.Tapped += () => UIManager.Instance.CloseScreen(id);

    public override void OnPush(Data data)
    {
        PushFinished();
        var (crate, look) = (data.Get<CrateData>(kCrate)!, data.Get<TrophyLeagueUIData>(kLook)!);
        mName.Text = ScriptLocalization.Get(crate.Name).ToUpperInvariant();
        mBoard.Style = "skin-" + crate.Rarity.ToLowerInvariant();
        (mCrate.Sprite, mShield.Sprite) = (look.CloseCrateSprite, look.LeagueSprite);
        Show(mCards, crate.CardCount);
        Show(mGold, crate.GoldCount);
        Show(mGems, crate.GemsCount);
        Show(mKeys, crate.CrateKeyCount);
        mImmunity.Active = crate.trophyImmunity;
    }

    public override void OnPop() => PopFinished();

    static void Show(Label count, int amount)
    {
        count.Node.Parent!.Active = amount > 0;
        count.Text = amount.ToString(CultureInfo.InvariantCulture);
    }
}
