using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Lets the player claim the rewards that are left in an ended pass.</summary>
public sealed class PumblePassEndReward : PopUp
{
    const string kPass = "battlePass", kGameEnd = "GameEnd";

    const string kStayTuned = "It only gets better from here! Stay tuned for exciting new content - Only on Tazzle Pass!";

    [Field] Label m_headerTxt = null!;
    [Field] Label m_msgTxt = null!;
    [Field] Button m_closeBtn = null!;
    [Field] Button m_btn_claim = null!;

    BattlePass battlePass = null!;
    bool mIsGameEnd;

    /// <summary>Returns an action that opens the popup if an ended pass has unclaimed rewards, else null.</summary>
    public static async Task<Action?> WhenDue()
    {
        var passes = GameManager.GetInstance().BattlePassManager;
        await passes.FetchCurrentBattlePass(fetchCached: false);
        if (passes.Ended is not { } pass) return null;
        return () => Open(pass).Forget();
    }

    public static Task Open(BattlePass pass) => UIManager.Instance.Show(ScreenId.PumblePassEndRewardId, new() { [kPass] = pass });

    public override void OnSetup()
    {
        m_closeBtn.Tapped += Close;
        m_btn_claim.WhenPressed(AudioClipHandler.ClaimBtnClip, () => RewardClaimTap().Forget());
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        if (!data.TryGet(kPass, out BattlePass? pass)) pass = GameManager.GetInstance().BattlePassManager.Current;
        if (pass is null)
        {
            Close();
            return;
        }
        battlePass = pass;
        data.TryGet(kGameEnd, out mIsGameEnd);
        InitializeUI(mIsGameEnd);
    }

    /// <param name="isEndPopup">Whether the popup is shown at the end of a match. At present, it never is.</param>
    void InitializeUI(bool isEndPopup)
    {
        bool hasRewards = GameManager.GetInstance().BattlePassManager.HasBattlePassRewardsToClaim(battlePass.Id);
        string promotion = battlePass.GetBattlePassLevels().PromoData.Description;
        var (header, message) = (hasRewards, battlePass.HasEnded) switch
        {
            (true, true) => (ScriptLocalization.Format("{0} has ended", ScriptLocalization.Get(battlePass.Title)), "REWCLAIM_MSG"),
            (false, true) => (ScriptLocalization.Get("New Season Pass will return"), kStayTuned),
            (true, false) when isEndPopup => (ScriptLocalization.Get("Claim Rewards Of Tazzle Pass"), "MISSION CLAIM INFO"),
            _ => (ScriptLocalization.Get("GET TAZZLE PASS!"), promotion),
        };
        m_headerTxt.Text = header.ToUpperInvariant();
        m_msgTxt.Text = ScriptLocalization.Get(message);
        m_btn_claim.Node.Active = hasRewards;
    }

    public override void OnPop() => PopFinished();

    /// <summary>Claims the rewards. If that fails, the popup stays open, so that the player can try again.</summary>
    async Task RewardClaimTap()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        var response = await GameManager.GetInstance().BattlePassManager.ClaimAllUnclaimedBattlePassRewards(battlePass.Id);
        UIManager.Instance.PopLoadingScreen();
        if (!this.IsAlive()) return;
        if (response is not { IsSuccess: true, Response: { Count: > 0 } rewards })
        {
            // The rewards may have been claimed on another computer.
            InitializeUI(mIsGameEnd);
            QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("Something went wrong"));
            return;
        }
        Close();
        BattlePassRewardScript.Open(rewards).Forget();
    }

    void Close() => UIManager.Instance.CloseScreenById(id.name);
}
