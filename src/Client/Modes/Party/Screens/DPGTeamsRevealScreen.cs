using QZ_MiniTasks;

namespace Client;

/// <summary>All squads, and the poster of the game that comes.</summary>
public sealed class DPGTeamsRevealScreen : Component
{
    const float kDrop = 700, kDrops = 0.35f, kSlides = 0.08f, kStampAfter = 1.6f;

    [Field] List<DPGTeamPlayersInfo> mTeams = [];
    [Field] List<MiniGameUIDetail> m_miniGameUIDetail = [];
    [Field] DPGUIBackgroundHandler m_backgroundHandler = null!;
    [Field] Image m_gameIcon = null!, m_screenHdrIcon = null!, m_scoreMultiplerIcon = null!;
    [Field] Label m_screenHdrTxt = null!, m_gameDescTxt = null!, m_gameCounterTxt = null!, m_scoreMultiplerCount = null!;
    [Field] Node mPoster = null!, m_loadingIndicator = null!, m_gameCounterHolder = null!, m_scoreMultiplerInfoHolder = null!;

    public void InitializeTeamsRevealUI()
    {
        if (PartyRoom.Party is not { } party || m_miniGameUIDetail.Find(known => known.GameId == party.CurrentMiniGame) is not { } game) return;
        m_backgroundHandler.WearMine();
        foreach (var (i, team) in mTeams.Index())
        {
            team.InitializeTeamInfo(party.SquadIds.ElementAtOrDefault(i) ?? "");
            float stands = team.Node.Position.Y;
            team.Node.Position = team.Node.Position with { Y = stands - kDrop };
            team.Node.MoveTo(null, stands, kDrops).After(kSlides * i).With(Ease.OutBack);
        }
        DownloadGameIcon(game.GameLargeIconUrl);
        m_screenHdrIcon.Sprite = game.GameSmallIcon;
        m_screenHdrTxt.Text = ScriptLocalization.Get(game.GameName);
        m_gameCounterHolder.Active = party.miniGameList.Count > 1;
        m_gameCounterTxt.Text = ScriptLocalization.Format("GAME_COUNT", party.CurrentMiniGameIndex + 1, party.miniGameList.Count);
        float hangs = mPoster.Position.Y;
        mPoster.Position = mPoster.Position with { Y = hangs + kDrop };
        mPoster.MoveTo(null, hangs, kDrops).With(Ease.OutBack);
        SetDescText(game);
    }

    /// <summary>No wrong game shows meanwhile.</summary>
    void DownloadGameIcon(string imageUrl)
    {
        (m_loadingIndicator.Active, m_gameIcon.Node.Active) = (true, false);
        IconManager.Instance.DownloadAndSetIconSprite(imageUrl, m_gameIcon, isThere =>
        {
            if (this.IsAlive()) (m_loadingIndicator.Active, m_gameIcon.Node.Active) = (!isThere, isThere);
        });
    }

    /// <summary>What counts more says so; that is stamped onto the poster last.</summary>
    void SetDescText(MiniGameUIDetail game)
    {
        int times = PartyRoom.Multiplier;
        m_gameDescTxt.Text = times switch
        {
            1 => ScriptLocalization.Get(game.GameDescText),
            2 => QZ_UI_Screen_Strings.DOUBLE_POINT_INFO,
            3 => QZ_UI_Screen_Strings.TRIPLE_POINT_INFO,
            _ => ScriptLocalization.Format("X_POINT_INFO", times),
        };
        m_scoreMultiplerInfoHolder.Active = false;
        if (times == 1) return;
        m_scoreMultiplerIcon.Sprite = DPGUIColorInfoHandler.GetMultiplierIcon(times);
        m_scoreMultiplerCount.Text = $"{times}x";
        Schedule(() =>
        {
            m_scoreMultiplerInfoHolder.Active = true;
            m_scoreMultiplerInfoHolder.Scale = new(1.8f);
            m_scoreMultiplerInfoHolder.ScaleTo(1, 1, 0.2f).With(Ease.InQuad);
            QZ_SoundManager.Instance.PlayAudioClip("Points_Scored");
        }, kStampAfter);
    }
}
