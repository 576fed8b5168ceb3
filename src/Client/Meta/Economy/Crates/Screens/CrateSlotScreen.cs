/*
 * Takes the place of the home screen when pushed: it plays the victory sound, shows the player and
 * hero, and loads the crate row. The row reports claimed crates and ended waits, and each report
 * updates the caption of the claim button. That button has the row open the ready crates one after
 * another, then returns to the home screen.
 */
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Shows the player's hero and crates, with a button that opens all crates that are ready.</summary>
/// <remarks>Unused: players see their crates on <see cref="HomeScreen"/>.</remarks>
public sealed class CrateSlotScreen : PopUp
{
    const int kMaxNameLength = 14;

    [Field] CrateSlotsView m_crateSlotsView = null!;
    [Field] CustomButtonView m_claimBtn = null!;
    [Field] Skeleton mPlayerAvatarSkeleton = null!;
    [Field] Label m_PlayerNameTxt = null!;
    [Field] PlayerLevelWidget mStars = null!;
    [Field] string m_introAnime = "victory";
    [Field] string m_idleAnime = "idle";

    bool mIsClaiming;

    public override void OnSetup() => m_claimBtn.Init(text: "", AudioClipHandler.ClickDefault, () => OnClaimBtnTap().Forget());

    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeScreen().Forget();
    }

    public override void OnPop() => PopFinished();

    /// <summary>Returns to the home screen, which this screen has replaced.</summary>
    public void Close() => WayBack.From(id);

    async Task InitializeScreen()
    {
        QZ_SoundManager.Instance.StopAudioClip(isSecondAudioSource: false, shouldStopBgMusic: true);
        QZ_SoundManager.Instance.PlayAudioClip(Content.Get<Sound>("Victory"), shouldUseSecondAudioSource: true);
        ShowPlayer();
        UIManager.Instance.CloseScreen(ScreenId.HomeScreenId, playAnimation: false);
        // The row must be loaded before the caption is chosen, because the caption depends on the
        // row's data.
        await m_crateSlotsView.Init(crateClaimedCallback: OnCrateClaimed, onTimerEnded: ShowClaimText).For(this);
        ShowClaimText();
        CrateTutorial.Instance?.CheckCrateTutorial(shouldReset: true);
    }

    void ShowPlayer()
    {
        var game = GameManager.GetInstance();
        string name = game.GetMyProfile().Avatar?.DisplayName ?? "";
        // Shortened before escaping, so that the cut can't split an escape sequence and added
        // characters don't count towards the 14.
        m_PlayerNameTxt.Text = Label.Escape(QZ_UtilityClass.GetShortenedString(name, kMaxNameLength));
        // Without a current hero, only the name is set.
        if (game.CurrentHero is not { } hero) return;
        mStars.SetStarInfo(hero.Configuration.GetStarLevel(showStarsInDisplay: false).currentStars);
        AvatarManager.Instance.SetHeroSkin(hero, mPlayerAvatarSkeleton, worldFigure: null);
        mPlayerAvatarSkeleton.Play(track: 0, m_introAnime, loop: false);
        // Queued on the same track, so the idle loop follows the intro, which plays once.
        mPlayerAvatarSkeleton.Queue(track: 0, m_idleAnime, loop: true);
    }

    void OnCrateClaimed(bool claim) => ShowClaimText();

    /// <summary>
    /// NEXT also appears when the row has no crates at all, since only a claimable crate leads to
    /// CLAIM.
    /// </summary>
    void ShowClaimText() => m_claimBtn.SetBtnText(ScriptLocalization.Get(m_crateSlotsView.AllAvailableCratesClaimed() ? "NEXT" : "CLAIM"));

    async Task OnClaimBtnTap()
    {
        if (mIsClaiming) return;
        // Set before the first await, so that further taps during the claiming return above.
        mIsClaiming = true;
        // The result isn't needed: the screen closes whether all crates were opened, the claiming
        // stopped early or none was ready, as with NEXT.
        await m_crateSlotsView.ClaimAvailableCrates().For(this);
        Close();
    }
}
