/*
 * Maps the names of common sounds to loaded content through one shared, stateless instance.
 * QZ_SoundManager looks up the names it is given here, and MenuMusic uses the season pass constant
 * directly.
 */
namespace QZ_MiniTasks;

/// <summary>The sounds of menus and common screens, by name.</summary>
public sealed class AudioClipHandler
{
    public const string GameBgClip = "background_clip";
    public const string QuorrelBgClip = "Music_Menu";
    /// <summary>
    /// MenuMusic plays this clip and also compares it with the current one to detect the season's
    /// music.
    /// </summary>
    public const string BattlePassBgClip = "BattlePass_Music";
    public const string RewardEarnedClip = "reward_earned_clip";
    /// <summary>
    /// Several constants share one text, so replacing that sound changes all of their uses.
    /// </summary>
    public const string ButtonClickClip = "Click_Default";
    public const string ClickDefault = "Click_Default";
    public const string ClaimBtnClip = "Click_Positive";
    public const string ItemSelectClip = "Click_Positive";
    public const string ClickPositive = "Click_Positive";
    public const string BackBtnClip = "Click_Back";
    public const string ClickBack = "Click_Back";
    public const string ClickNegative = "Click_Negative";
    public const string ClickBuy = "Click_Buy";
    public const string ClickEquip = "Click_Equip";
    public const string UpgradeTier = "tier_upgrade";
    public const string GoldenPass = "golden_pass";
    /// <summary>
    /// The spelling is part of the lookup name, so correcting it here alone would break the lookup.
    /// </summary>
    public const string ScreenTransition = "Screen_Transistion";
    public const string HeroReveal = "Hero_Reveal";
    public const string RequestUpgrade = "Request_Upgrade";
    public const string RequestFriend = "Request_Friend";
    public const string OfferPopup = "Offer_Popup";
    public const string HeroUpgrade = "Hero upgrade";
    public const string WeaponUpgrade = "Weapon upgrade";
    public const string DogeReveal = "Doge Reveal";
    public const string BattlepassPopup = "battlepass_popup";

    static readonly AudioClipHandler mInstance = new();

    public static AudioClipHandler Instance() => mInstance;

    /// <summary>
    /// The result can be null, so callers must accept a missing sound.
    /// </summary>
    public Sound? GetAudioClipWithName(string name) => Content.Get<Sound>(name);
}
