/*
 * Builds the announcement of the current game from PartyRoom and the matching entry of
 * m_miniGameUIDetail. InitializeTeamsRevealUI is the entry point: it fills the floats and slides
 * them up one after another while the poster comes down from above. It then leaves two things to
 * finish later, the download of the large image and the delayed appearance of the score factor.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows all squads and the poster of the next game.</summary>
public sealed class DPGTeamsRevealScreen : Component
{
    const float kSlideDistance = 700, kSlideTime = 0.35f, kSlideInterval = 0.08f;
    const float kMultiplierDelay = 1.6f, kMultiplierStartScale = 1.8f, kMultiplierShrinkTime = 0.2f;

    [Field] List<DPGTeamPlayersInfo> mTeams = [];
    [Field] List<MiniGameUIDetail> m_miniGameUIDetail = [];
    [Field] DPGUIBackgroundHandler m_backgroundHandler = null!;
    [Field] Image m_gameIcon = null!, m_screenHdrIcon = null!, m_scoreMultiplerIcon = null!;
    [Field] Label m_screenHdrTxt = null!, m_gameDescTxt = null!, m_gameCounterTxt = null!, m_scoreMultiplerCount = null!;
    [Field] Node mPoster = null!, m_loadingIndicator = null!, m_gameCounterHolder = null!, m_scoreMultiplerInfoHolder = null!;

    public void InitializeTeamsRevealUI()
    {
        // Without a party or an entry for the current game, the screen keeps its content and
        // nothing moves.
        if (PartyRoom.Party is not { } party || m_miniGameUIDetail.Find(known => known.GameId == party.CurrentMiniGame) is not { } game) return;
        m_backgroundHandler.UseMySquadColor();
        foreach (var (i, team) in mTeams.Index())
        {
            // A float without a squad at its index gets an empty id, which finds no squad unless
            // one has that id, and is then hidden.
            team.InitializeTeamInfo(party.SquadIds.ElementAtOrDefault(i) ?? "");
            // The resting place has to be read before the float is shifted, since the slide ends
            // there.
            float endY = team.Node.Position.Y;
            team.Node.Position = team.Node.Position with { Y = endY - kSlideDistance };
            // The delay grows by 0.08 s per float, so the fourth one, with index 3, starts after
            // 0.24 s.
            team.Node.MoveTo(x: null, endY, kSlideTime).After(kSlideInterval * i).With(Ease.OutBack);
        }
        DownloadGameIcon(game.GameLargeIconUrl);
        m_screenHdrIcon.Sprite = game.GameSmallIcon;
        m_screenHdrTxt.Text = ScriptLocalization.Get(game.GameName);
        m_gameCounterHolder.Active = party.miniGameList.Count > 1;
        // The index counts from zero: index 1 of 3 games is shown as game 2 of 3.
        m_gameCounterTxt.Text = ScriptLocalization.Format("GAME_COUNT", party.CurrentMiniGameIndex + 1, party.miniGameList.Count);
        float posterY = mPoster.Position.Y;
        mPoster.Position = mPoster.Position with { Y = posterY + kSlideDistance };
        mPoster.MoveTo(x: null, posterY, kSlideTime).With(Ease.OutBack);
        SetDescText(game);
    }

    /// <summary>Loads the image of the game. Until it is there, a loading indicator replaces the last image.</summary>
    void DownloadGameIcon(string imageUrl)
    {
        m_loadingIndicator.Active = true;
        m_gameIcon.Node.Active = false;
        IconManager.Instance.DownloadAndSetIconSprite(imageUrl, m_gameIcon, isThere =>
        {
            // The download may end after the screen is gone, and its nodes must not be touched
            // then.
            if (this.IsAlive())
            {
                // If the image could not be loaded, the indicator stays and the image remains
                // hidden.
                m_loadingIndicator.Active = !isThere;
                m_gameIcon.Node.Active = isThere;
            }
        });
    }

    /// <summary>
    /// Shows the description of the game. If its points are multiplied, shows a text about that instead, and a little later the factor on the poster.
    /// </summary>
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
        // Hides a factor left from an earlier game. It stays hidden if the factor is 1, and
        // otherwise until the scheduled step below.
        m_scoreMultiplerInfoHolder.Active = false;
        if (times == 1) return;
        m_scoreMultiplerIcon.Sprite = DPGUIColorInfoHandler.GetMultiplierIcon(times);
        m_scoreMultiplerCount.Text = $"{times}x";
        // The wait of 1.6 s is longer than the poster's slide of 0.35 s, so the factor lands on a
        // poster at rest, shrinking from 1.8 times its size to normal.
        Schedule(() =>
        {
            m_scoreMultiplerInfoHolder.Active = true;
            m_scoreMultiplerInfoHolder.Scale = new(kMultiplierStartScale);
            m_scoreMultiplerInfoHolder.ScaleTo(1, 1, kMultiplierShrinkTime).With(Ease.InQuad);
            QZ_SoundManager.Instance.PlayAudioClip("Points_Scored");
        }, kMultiplierDelay);
    }
}
