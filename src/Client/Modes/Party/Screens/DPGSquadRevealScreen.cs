using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows the player's squad on its float: before the first game, and again when it has won or lost.</summary>
public sealed class DPGSquadRevealScreen : Component
{
    const float kDriftDistance = 900, kDriftTime = 0.5f, kPopInterval = 0.08f, kBobHeight = 6, kBobTime = 1.2f, kLossShade = 0.55f, kFriendButtonDelay = 0.5f;
    const float kDeflateTime = 0.8f;

    [Field] List<DPGUIPlayer> m_teamPlayers = [];
    [Field] DPGUIBackgroundHandler m_backgroundHandler = null!;
    [Field] Image m_glassFrameImg = null!, mHead = null!, m_teamIcon = null!, m_hdrIcon = null!;
    [Field] Label m_teamNameTxt = null!, m_screenHdrTxt = null!;
    [Field] Node mFloat = null!, mFriends = null!, m_playerContentView = null!, m_spectatorContentView = null!;
    [Field] Node m_loaderHolder = null!, m_winParticle = null!, mRays = null!;
    [Field] Sprite m_winCupIcon = null!, m_defeatCupIcon = null!;
    [Field] Skeleton mLifeguard = null!;

    /// <summary>The logo of Pool Party; only on the screen before the first game.</summary>
    [Field] Skeleton? m_dpgIcon;

    /// <param name="isActingAsRevealScreen">True before the first game; false at the end of the match.</param>
    /// <param name="celebratoryUI">True if the squad has won.</param>
    public void InitializeScreen(string hdrTxt, bool showTimer, bool isActingAsRevealScreen, bool celebratoryUI)
    {
        m_screenHdrTxt.Text = hdrTxt;
        m_loaderHolder.Active = showTimer;
        m_winParticle.Active = mRays.Active = celebratoryUI && !isActingAsRevealScreen;
        m_hdrIcon.Node.Active = !isActingAsRevealScreen;
        m_dpgIcon?.Play(track: 0, "DevilPlayGroundIcon", loop: true);
        m_hdrIcon.Sprite = celebratoryUI ? m_winCupIcon : m_defeatCupIcon;
        var (lifeguardClip, playerClip) = (isActingAsRevealScreen, celebratoryUI) switch
        {
            (true, _) => ("searching", "idle"),
            (_, true) => ("devil_lose", "human_victory"),
            _ => ("devil_win7", "coin_sulk"),
        };
        mLifeguard.Play(track: 0, lifeguardClip, loop: true);
        var squad = PartyRoom.SquadOf(PartyRoom.MySquadId);
        bool isWatching = PartyRoom.IsWatching || squad is null;
        m_playerContentView.Active = mFloat.Active = !isWatching;
        m_spectatorContentView.Active = isWatching;
        if (squad is null || DPGUIColorInfoHandler.GetTeamUIInfoFor(PartyRoom.MySquadId) is not { } look) return;
        ShowSquad(squad, look, playerClip, isLost: !isActingAsRevealScreen && !celebratoryUI);
    }

    void ShowSquad(Squad squad, DPGTeamInfo look, string playerClip, bool isLost)
    {
        var shaded = Color.Mix(look.TeamColor, new Color(0.1f, 0.08f, 0.25f), kLossShade);
        m_backgroundHandler.InitializeBackground(isLost ? shaded : look.TeamColor);
        m_glassFrameImg.Color = look.TeamColor;
        mHead.Sprite = look.FloatHead;
        m_teamIcon.Sprite = look.TeamIcon;
        m_teamNameTxt.Text = PartyRoom.NameOf(squad);
        m_teamNameTxt.Color = look.GradientFlagColor;
        Actor[] members = [.. PartyRoom.State.Members(squad.Players).OrderByDescending(member => member.IsMe())];
        foreach (var (i, card) in m_teamPlayers.Index()) card.IntializeDPGPlayer(members.ElementAtOrDefault(i), look.TeamColor, playerClip, shouldLoop: true);
        Run(Drift(isLost));
        Schedule(() => OfferFriendship(members, look.TeamColor), kFriendButtonDelay);
    }

    void OfferFriendship(IEnumerable<Actor> mates, Color color) =>
        AddToFriendListButtonView.ShowForFriendIds(mFriends, mates.Select(mate => mate.PlayerIds()?.SEId ?? ""))?.SetButtonColor(color);

    /// <summary>Lets the float drift in and the squad pop up one by one. After a defeat the float deflates.</summary>
    IEnumerator Drift(bool isLost)
    {
        if (isLost) QZ_SoundManager.Instance.PlayBeside("Spray"); // the escaping air
        var endPosition = mFloat.Position;
        mFloat.Position = endPosition with { X = endPosition.X - kDriftDistance };
        foreach (var card in m_teamPlayers) card.Node.Scale = Vector2.Zero;
        yield return mFloat.MoveTo(endPosition.X, y: null, kDriftTime).With(Ease.OutBack);
        mFloat.MoveTo(x: null, endPosition.Y + kBobHeight, kBobTime).With(Ease.InOutSine).Loop(times: -1, LoopKind.Back);
        foreach (var card in m_teamPlayers)
        {
            card.Node.ScaleTo(1, 1, 0.2f).With(Ease.OutBack);
            yield return Wait.Seconds(kPopInterval);
        }
        if (isLost) Deflate();
    }

    /// <summary>Flattens the float and lets its head hang.</summary>
    void Deflate()
    {
        // Unlike mFloat, this node doesn't contain the squad.
        var rubber = m_glassFrameImg.Node.Parent!;
        rubber.ScaleTo(1.04f, 0.74f, kDeflateTime);
        mHead.Node.TurnTo(-38, kDeflateTime);
    }
}
