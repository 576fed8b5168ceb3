using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Reveals the members of the local player's squad one after the other.</summary>
public sealed class SILRoleRevealScreen : Component
{
    const float kStartDelay = 0.15f, kFirstPlayerTime = 1, kNextPlayerDelay = 0.1f, kRiseTime = 0.25f, kSpacing = 218, kRowWidth = 1740;
    const int kMaxPlayers = 8;

    [Field] Image m_gradientBg = null!;
    [Field] Color m_pumbleGradientBgClr, m_gaurdGradientBgClr;
    [Field] FadeGroup CrewmatesPanel = null!;
    [Field] Template mCharacter = null!;
    [Field] Node mPumbleHead = null!, mGuardHead = null!;
    [Field] Label mGoal = null!;

    /// <summary>Seconds that were left for the reveal when it began.</summary>
    float timeRemainingToShowRoleReveal;

    static GameData Data => GameManager.GetInstance().GameData;

    /// <summary>Seconds that the room allows for the whole reveal.</summary>
    static float idealTimeRequired => (float)MatchRules.Of<IslandRules>().Status[nameof(GameStatus.IN_ISLAND_INT)];

    /// <param name="onShowHeaderDetail">Shows the header. The value it receives makes no difference on the island.</param>
    public void ShowSILRoleRevealScreen(Action<bool> onShowHeaderDetail)
    {
        if (Data.GetMyPlayer() is not { } me) return;
        timeRemainingToShowRoleReveal = Data.Game?.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) ?? idealTimeRequired;
        m_gradientBg.Color = me.IsPumble ? m_pumbleGradientBgClr : m_gaurdGradientBgClr;
        mPumbleHead.Active = me.IsPumble;
        mGuardHead.Active = !me.IsPumble;
        mGoal.Text = ScriptLocalization.Format("SQUAD_GOAL", IslandQueries.NameOf(IslandQueries.OtherSquad));
        CrewmatesPanel.Alpha = 0;
        CrewmatesPanel.FadeTo(1, GetTimeFor(0.3f));
        Run(PlaySILCrewmatesAnimation(me, onShowHeaderDetail));
    }

    public void FadeOutPanel(float fDelay) => CrewmatesPanel.FadeTo(0, GetTimeFor(1)).After(fDelay);

    IEnumerator PlaySILCrewmatesAnimation(Player me, Action<bool> onShowHeaderDetail)
    {
        var crew = IslandQueries.GetSquadPlayerListFor(me.PlayerRole).OrderByDescending(player => player.IsMe).Take(kMaxPlayers).ToList();
        var figures = SquadRow.Fill<PlayerAvatarAndNameView>(CrewmatesPanel.Node, mCharacter, crew.Count, kSpacing, kRowWidth);
        foreach (var figure in figures) figure.Node.Active = false;
        yield return Wait.Seconds(kStartDelay);
        onShowHeaderDetail(false);
        // The places are taken from the middle outwards, so the local player, who comes first, stands in the middle.
        float middle = (crew.Count - 1) / 2f;
        var places = Enumerable.Range(0, crew.Count).OrderBy(place => MathF.Abs(place - middle)).ToList();
        foreach (var (index, player) in crew.Index())
        {
            var figure = figures[places[index]];
            figure.Node.Active = true;
            figure.InitializePlayer(player, "human_reveal", loop: true, flip: false, highlight: player.IsMe, scale: 1);
            var size = figure.Node.Scale;
            figure.Node.Scale = new(size.X, 0.2f);
            figure.Node.ScaleTo(size.X, size.Y, kRiseTime).With(Ease.OutBack);
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayBeside("Player_Joined");
            yield return Wait.Seconds(GetTimeFor(index == 0 ? kFirstPlayerTime : kNextPlayerDelay));
        }
    }

    /// <summary>Shortens a time if the player has come late to the reveal.</summary>
    float GetTimeFor(float idealTime)
    {
        float available = MathF.Min(idealTimeRequired, timeRemainingToShowRoleReveal);
        return MathF.Max(0.01f, available * idealTime / idealTimeRequired);
    }
}
