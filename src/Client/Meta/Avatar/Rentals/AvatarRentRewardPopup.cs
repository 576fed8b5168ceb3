/*
 * Shows a popup for a rented skin. Open queues the screen with the skin, colour and text under
 * string keys, and OnPush reads them back by the same keys. While the rental runs, a routine
 * rewrites the remaining time once a second. The player leaves through the close button, which
 * plays a cheer first, or through the other button, which equips the skin if needed and opens
 * quick play.
 */
using System.Collections;
using Quorrels.UI.Screens;

namespace Client;

/// <summary>Shows a rented skin, and how long the player still has it.</summary>
public sealed class AvatarRentRewardPopup : PopUp
{
    const string kWon = "You have won the chance to rent the {0}!";
    const float kCheerTime = 1;

    [Field] Label m_descTxt = null!;
    [Field] MirrorCharacterDisplay m_character = null!;
    [Field] Button m_closeBtn = null!;

    /// <summary>Equips the skin and leads to Devil Hunt, where it is visible.</summary>
    [Field] Button mGoThere = null!;
    [Field] Node mDuration = null!;
    [Field] Label mTimeLeft = null!;

    /// <summary>
    /// Stays set once closing has begun, so further taps on the close button start no second
    /// routine. OnPush clears it, or the button would do nothing the next time the popup is shown.
    /// </summary>
    Routine? mClosing;
    StoreItem? mItem;

    public static void Open(StoreItem item, ColorInfo? avatarColor, bool wasLucky) =>
        UIManager.Instance.QueuePush(ScreenId.AvatarRentRewardPopUpId, new() { ["skns"] = item, ["clr"] = avatarColor, ["desc"] = wasLucky ? kWon : null });

    public override void OnSetup()
    {
        m_closeBtn.Tapped += () => mClosing ??= Run(Close());
        mGoThere.Tapped += () =>
        {
            Equip();
            UIManager.Instance.CloseScreen(ScreenId.AvatarRentRewardPopUpId);
            RoomEntry.OpenQuickPlay(beginsHunt: true);
        };
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        mClosing = null;
        var color = data.TryGet("clr", out ColorInfo? given) ? given : null;
        mItem = data.Get<StoreItem>("skns");
        string itemId = mItem?.Id ?? "";
        bool isInMenu = Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName;
        // These screens show the player's hero instead of the skin.
        bool showsHeroes = UIManager.Instance.IsOpen(ScreenId.HomeScreenId) || UIManager.Instance.IsOpen(ScreenId.StarScreenId);
        // The button is offered only in the main menu scene, and there only while the home or star
        // screen is open.
        mGoThere.Node.Active = isInMenu && showsHeroes;
        var rental = RentalManager.Instance.GetCurrentRental(itemId);
        mDuration.Active = rental != null;
        if (rental is { } current) Run(ShowTimeLeft(current));
        // Without a part for the item there is nothing to draw, so the display, description and
        // sound are skipped. The button and the duration have been set up by then.
        if (CustomizationUtil.GetPartInfoForItemWithId(itemId) is not { } part) return;
        m_character.SetCharacterAvatar(color, part);
        string? desc = data.TryGet("desc", out string? text) ? text : null;
        m_descTxt.Node.Active = desc != null;
        if (desc != null) m_descTxt.Text = ScriptLocalization.Format(desc, ScriptLocalization.Get(part.ActualDisplayName));
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Coin_Drop");
    }

    public override void OnPop() => PopFinished();

    public override bool HoldsNotifications => true;

    /// <summary>Equips the rented skin again, in case the player has put on another one since.</summary>
    void Equip()
    {
        // Equips nothing if no item was given, if the skin is on already, or if the rental has run
        // out while the popup was open.
        if (mItem == null || CustomizationUtil.IsPartEquipped(mItem.Id, mItem.ItemType) || !RentalManager.Instance.IsRented(mItem.Id)) return;
        var part = CustomizationUtil.GetPartInfoForItemWithId(mItem.Id);
        GameManager.GetInstance().EquipAvatar(part, _ => QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent());
    }

    IEnumerator ShowTimeLeft(RentalDetail rental)
    {
        // The remaining time is computed from the server's clock at each check. With an expiry of
        // 1000 and a clock of 940 it shows 60 seconds, and at 1000 the loop ends.
        while (rental.IsValid)
        {
            var timeLeft = TimeSpan.FromSeconds(rental.ValidTillInSeconds);
            mTimeLeft.Text = Util.GetTimeDurationString(timeLeft, requiredSectionCount: 2);
            yield return Wait.AppSeconds(1);
        }
    }

    IEnumerator Close()
    {
        m_character.SetCharacterAnimation("shock_victory");
        yield return Wait.AppSeconds(kCheerTime);
        UIManager.Instance.CloseScreen(ScreenId.AvatarRentRewardPopUpId);
    }
}
