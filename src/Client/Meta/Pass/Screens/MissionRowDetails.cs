/*
 * Fills one mission card in the list and handles its buttons. SetMissionInfo is called whenever
 * the card gets a mission, and must run before a button is tapped, since the handlers read the
 * popup and mission it stores. A claim is passed on to the popup, which talks to the server and
 * refreshes the screen. The static helpers for icon, title and multiplier also serve the
 * notification card, so both look alike.
 */
using System.Globalization;
using Client;
using QZ_MiniTasks;
using VelMora.Core;

namespace Quorrels.UI.Screens;

/// <summary>Shows a mission. Golden ones have golden paper.</summary>
public sealed class MissionRowDetails : Component
{
    [Field] Image m_missionBg = null!;
    [Field] Image m_missionIcon = null!;
    [Field] Label m_missionHeader = null!;
    [Field] Node m_progressBarObj = null!;
    [Field] Slider m_progressBar = null!;
    [Field] Label m_proressBarText = null!;
    [Field] Button m_claimBtn = null!;
    [Field] Node mReward = null!;
    [Field] Label m_rewardText = null!;
    [Field] Node m_mutliperObj = null!;
    [Field] Node m_claimedObject = null!;
    [Field] Button m_goldenPassHolderBtn = null!;

    MissionPopup mMissionPopup = null!;
    IMission mission = null!;

    /// <summary>Factor for the points of missions while a booster is active, else 1.</summary>
    public static int Multiplier
    {
        get
        {
            var booster = GameManager.GetInstance().GetAppliedRewardMode(KnownItems.DoublePoints);
            // A booster that expires at exactly the current server time no longer counts.
            if (booster is null || booster.ExpiryTime <= VLSDKManager.ServerTimestamp) return 1;
            return booster.Quantity;
        }
    }

    /// <summary>Shows the icon of a mission: a hero, an image of the game, or one from the web.</summary>
    public static void DownLoadMissionIconImage(Image picture, string iconUrl)
    {
        bool isOnTheWeb = IconManager.IsOnTheWeb(iconUrl);
        // The empty address must be caught before its first letter is read below. An address on
        // the web gets the same general icon, so that the card has a picture while the download
        // runs.
        if (iconUrl == "" || isOnTheWeb) picture.Sprite = Content.Get<Sprite>("missions");
        // Names of heroes begin with a capital letter, names of images don't.
        else if (char.IsUpper(iconUrl[0])) picture.Sprite = IconManager.Instance.GetHeroIconSprite(iconUrl, isProfile: true);
        else picture.Sprite = Content.Get<Sprite>(iconUrl);
        if (isOnTheWeb) IconManager.Instance.DownloadAndSetIconSprite(iconUrl, picture);
    }

    /// <summary>The paper on which a mission is shown.</summary>
    public static Sprite? PaperOf(IMission mission) => Content.Get<Sprite>(mission.IsGolden ? "chore_note_gold" : "chore_note");

    /// <summary>
    /// The title is translated before the target is filled in, because the text with its
    /// placeholder is the key of the translation.
    /// </summary>
    public static string TitleOf(IMission mission) => string.Format(CultureInfo.InvariantCulture, ScriptLocalization.Get(mission.title), mission.targetValue);

    protected override void OnCreated()
    {
        // The handler is attached once but reads the fields when tapped, so it claims the mission
        // shown at that moment, even if the card has been reused.
        m_claimBtn.WhenPressed(AudioClipHandler.ClickPositive, () => mMissionPopup.ClaimMission(mission).Forget());
        m_goldenPassHolderBtn.Tapped += GoldenPassMsg;
    }

    public void SetMissionInfo(MissionPopup popup, IMission mission)
    {
        mMissionPopup = popup;
        this.mission = mission;
        var game = GameManager.GetInstance();
        bool canClaim = GameSettingsManager.ConfigDetails.MissionClaimEnable && game.BattlePassManager.CanClaimBattlePassMission(mission);
        m_missionBg.Sprite = PaperOf(mission);
        DownLoadMissionIconImage(m_missionIcon, mission.GetMissionData().icon);
        m_missionHeader.Text = TitleOf(mission);
        // The bar, the claim button and the claimed mark exclude each other as long as a rewarded
        // mission can't be claimed again. If claiming is switched off in the settings, a finished
        // mission keeps its bar.
        m_progressBarObj.Active = !canClaim && !mission.isRewarded;
        // The cast keeps the fraction, so 3 of 5 gives 0.6, and the divisor of at least 1 prevents
        // a division by zero.
        m_progressBar.SetSilently((float)mission.currentValue / Math.Max(1, mission.targetValue));
        // Progress beyond the target is cut off: 7 of 5 reads 5/5.
        m_proressBarText.Text = $"{Math.Min(mission.currentValue, mission.targetValue)}/{mission.targetValue}";
        m_claimBtn.Node.Active = canClaim;
        SetReward();
        m_claimedObject.Active = mission.isRewarded;
        m_goldenPassHolderBtn.Node.Active = mission.IsGolden && !game.BattlePassManager.IsGoldPassUser;
    }

    void SetReward()
    {
        mReward.Active = !mission.isRewarded;
        // The sum is shown without the booster's factor, which only makes the multiplier sign
        // appear.
        m_rewardText.Text = $"{mission.rewards.Sum(reward => reward.Quantity)}";
        m_mutliperObj.Active = Multiplier > 1;
    }

    void GoldenPassMsg()
    {
        // Sound and shake come before the connection check, so the tap is answered even offline.
        QZ_SoundManager.Instance.PlayAudioClip("Click_Negative");
        Node.Punch(new(0.05f, 0.05f), time: 0.3f, swings: 4);
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Get("THIS MISSION IS EXCLUSIVE FOR TAZZLE PASS"));
    }
}
