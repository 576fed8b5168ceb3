using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Panel that a spectator sees in place of the role reveal.</summary>
public sealed class SpectateModeRevealScreen : Component
{
    [Field] Image mBgImage = null!;
    [Field] Sprite mMurderMysteryBg = null!, mHideAndSeekBg = null!, mPrisonMapBg = null!;
    [Field] Image m_spotlight = null!;

    Action<bool>? OnShowHeaderDetail;

    public void ShowSpectateModeRevealScreen(Action<bool>? onShowHeaderDetail)
    {
        OnShowHeaderDetail = onShowHeaderDetail;
        SetBgEnvironment();
        Run(SetSkin());
    }

    void SetBgEnvironment()
    {
        var room = GameManager.GetInstance().GameData;
        mBgImage.Sprite = room switch
        {
            // Actor-component rooms have no background of their own.
            { Game: null } => mMurderMysteryBg,
            { Map: GameMap.MANSION } => MatchTraits.Current.AreRolesOpen ? mHideAndSeekBg : mMurderMysteryBg,
            { Map: GameMap.PRISON } => mPrisonMapBg,
            _ => mBgImage.Sprite,
        };
        mBgImage.Alpha = 0;
        mBgImage.FadeTo(1, 0.5f);
    }

    /// <summary>Lights the spotlight, then shows the header.</summary>
    IEnumerator SetSkin()
    {
        // The header ignores this, since spectators have no role.
        const bool isImposter = true;
        yield return Wait.FrameEnd;
        m_spotlight.FadeTo(1, 0.2f).OnEnd(() => OnShowHeaderDetail?.Invoke(isImposter));
    }
}
