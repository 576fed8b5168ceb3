/*
 * Lays out both squads and the card of the current round, and fades them in, for the screens that
 * derive from it. A subclass calls ShowSquads from its OnPush and then sets the header and texts
 * itself. Fill keeps the figures of each squad in mFigures, from which FiguresOf hands them out
 * for later animations.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Base class for screens that show both squads, with the card of a round between them.</summary>
public abstract class SquadsScreen : PopUp
{
    protected const float kFadeTime = 0.5f;
    protected const int kMaxLargeFigures = 8;
    const float kSmallScale = 0.68f, kFigureScale = 0.76f, kWidth = 680;
    /// <summary>Distance between the figures, which leaves room for a hat above each head.</summary>
    static readonly Vector2 sSpacing = new(208, 368);

    [Field] protected HeaderCrownInfo m_HeaderCrownInfo = null!;
    [Field] protected Label m_screenNameTxt = null!, m_winConditionTxt = null!, m_nextScreenTimer = null!;
    [Field] Squads.GameCardView m_gameCard = null!;
    [Field] Node m_PumbleFixedView = null!, m_gaurdFixedView = null!;
    [Field] Template m_playerDetailView = null!;
    [Field] FadeGroup m_headerInfoCG = null!, m_pumbleInfoCG = null!, m_guardInfoCG = null!, m_GameInfoCG = null!;

    /// <summary>
    /// Holds an entry for PUMBLE and DEVIL once ShowSquads has run; each further call replaces the
    /// lists.
    /// </summary>
    readonly Dictionary<PlayerRole, List<PlayerAvatarAndNameView>> mFigures = [];

    protected static Game? Room => GameManager.GetInstance().GameData.Game;

    public override void OnPop() => PopFinished();

    /// <param name="squadsAfter">Seconds until the squads appear.</param>
    /// <param name="gameAfter">Seconds until the card of the round appears.</param>
    protected void ShowSquads(float squadsAfter, float gameAfter)
    {
        Fill(PlayerRole.PUMBLE, m_PumbleFixedView);
        Fill(PlayerRole.DEVIL, m_gaurdFixedView);
        m_gameCard.InitializeGameCardView(Room?.CurrentSquidGame ?? SquidGameType.NONE, canVote: false);
        // Stays empty unless a subclass writes a countdown into it.
        m_nextScreenTimer.Text = "";
        ShowScreenTransitions(squadsAfter, gameAfter);
    }

    void ShowScreenTransitions(float squadsAfter, float gameAfter)
    {
        // Hidden first, so that the groups with a delay don't show before their fade begins.
        foreach (var part in new[] { m_headerInfoCG, m_pumbleInfoCG, m_guardInfoCG, m_GameInfoCG }) part.Alpha = 0;
        m_headerInfoCG.FadeTo(1, kFadeTime);
        m_GameInfoCG.FadeTo(1, kFadeTime).After(gameAfter);
        m_pumbleInfoCG.FadeTo(1, kFadeTime).After(squadsAfter);
        m_guardInfoCG.FadeTo(1, kFadeTime).After(squadsAfter);
    }

    /// <summary>
    /// Throws if ShowSquads hasn't run yet or the squad is neither PUMBLE nor DEVIL.
    /// </summary>
    protected IReadOnlyList<PlayerAvatarAndNameView> FiguresOf(PlayerRole squad) => mFigures[squad];

    void Fill(PlayerRole squad, Node place)
    {
        var players = IslandQueries.GetSquadPlayerListFor(squad);
        // Up to 8 players stand at full size; from the ninth on, the whole squad shrinks to 0.68.
        float size = players.Count > kMaxLargeFigures ? kSmallScale : 1;
        mFigures[squad] = SquadRow.FillRows<PlayerAvatarAndNameView>(place, m_playerDetailView, players.Count, sSpacing, kWidth, size);
        // Figures and players share the index. Only PUMBLE is flipped.
        foreach (var (index, figure) in mFigures[squad].Index())
            figure.InitializePlayer(players[index], "idle", loop: true, flip: squad == PlayerRole.PUMBLE, highlight: players[index].IsMe, kFigureScale);
    }
}
