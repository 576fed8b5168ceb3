using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The curtain before a team match: who plays with whom. It opens when everybody is ready.</summary>
public sealed class TDMSquadReveal : PopUp, IRevealScreen
{
    const float kWaitsFrom = 2, kOpens = 0.45f;

    [Field] Node mBlueHalf = null!;
    [Field] Node mRedHalf = null!;
    [Field] Node mBlueRow = null!;
    [Field] Node mRedRow = null!;
    [Field] Template mCard = null!;
    [Field] Label txtTeamBattle = null!;
    [Field] Label txt4v4 = null!;
    [Field] Label txtStart = null!;
    [Field] Label txtObjective = null!;
    [Field] Label txtMyTeam = null!;
    [Field] Node mOtherTeam = null!;
    [Field] Label txtRedTeamName = null!;
    [Field] Node mCities = null!;
    [Field] Label txtMumbaiVsDelhi = null!;
    [Field] Node mBurst = null!;
    [Field] Node mRest = null!;
    [Field] Particles? mConfetti;

    Tween? mBreath;

    public bool IsTimeLinePaused { get; private set; }

    static State? Room => GameManager.GetInstance().GameData.State;

    public override void OnPush(Data data)
    {
        PushFinished();
        var (left, right) = HeroCast.Teams();
        txtTeamBattle.Text = QZ_UI_Screen_Strings.TEAM_BATTLE;
        txt4v4.Text = $"{right.Count}V{right.Count}";
        txtStart.Text = "";
        txtObjective.Text = string.Format(System.Globalization.CultureInfo.InvariantCulture,
            QZ_UI_Screen_Strings.OBJECTIVE_SCORE_POINTS_TO_WIN, $"<color=#FFE58A><size=52>{Room.GetWinScoreThreshold()}</size></color>");
        txtMyTeam.Text = Room.MyPlayer().IsSpectator() ? QZ_UI_Screen_Strings.YOU_CAN_SPECTATE_THE_GAME : QZ_UI_Screen_Strings.YOU_ARE_IN_BLUE_TEAM;
        bool isRumble = GameManager.GetInstance().IsRumbleGameMode();
        mCities.Active = mOtherTeam.Active = isRumble;
        if (isRumble) NameTheCities();
        Deal(left, mBlueRow, fromMiddle: -1);
        Deal(right, mRedRow, fromMiddle: 1);
        Open();
    }

    public override void OnPop() => PopFinished();

    /// <summary>The halves fly apart.</summary>
    public void ResumeTimeLine()
    {
        IsTimeLinePaused = false;
        mBreath?.Stop();
        txt4v4.Text = "";
        txtStart.Text = QZ_UI_Screen_Strings.START;
        mBurst.Punch(new(0.35f, 0.35f), 0.4f);
        QZ_SoundManager.Instance.PlayAudioClip("Match_Start");
        if (mConfetti.IsAlive()) mConfetti.Play();
        mBlueHalf.Rect!.SlideTo(-1300, null, kOpens).With(Ease.InBack).After(0.5f);
        mRedHalf.Rect!.SlideTo(1300, null, kOpens).With(Ease.InBack).After(0.5f);
        mRest.Rect!.SlideTo(null, -700, kOpens).With(Ease.InBack).After(0.5f);
        mBurst.ScaleTo(0, 0, 0.25f).After(1.1f).OnEnd(ClosedMySelf);
    }

    public void ClosedMySelf()
    {
        Unschedule(ClosedMySelf);
        UIManager.Instance.CloseScreenById("TDMSquadReveal");
    }

    /// <summary>One city plays the other.</summary>
    void NameTheCities()
    {
        Actor? me = Room.MyPlayer();
        bool isMumbai = me.IsSpectator() || me.PlayerIds()?.SquadId == Ids.SQUADB;
        txtTeamBattle.Text = ScriptLocalization.Get("TEAM RUMBLE");
        txtMumbaiVsDelhi.Text = ScriptLocalization.Get("MUMBAI VS DELHI");
        txtMyTeam.Text = ScriptLocalization.Get(isMumbai ? "MUMBAI" : "DELHI");
        txtRedTeamName.Text = ScriptLocalization.Get(isMumbai ? "DELHI" : "MUMBAI");
    }

    void Open()
    {
        IsTimeLinePaused = false;
        mBlueHalf.Rect!.Position = new(-1000, mBlueHalf.Rect.Position.Y);
        mRedHalf.Rect!.Position = new(1000, mRedHalf.Rect.Position.Y);
        mBlueHalf.Rect.SlideTo(0, null, 0.35f).With(Ease.OutBack);
        mRedHalf.Rect.SlideTo(0, null, 0.35f).With(Ease.OutBack);
        QZ_SoundManager.Instance.PlayAudioClip("Reveal_Teams");
        mBurst.Scale = Vector2.Zero;
        mBurst.ScaleTo(1, 1, 0.3f).With(Ease.OutBack).After(0.7f);
        Schedule(PauseTimeLine, kWaitsFrom);
    }

    void PauseTimeLine()
    {
        IsTimeLinePaused = true;
        mBreath = mBurst.ScaleTo(1.05f, 1.05f, 0.4f).Loop(-1, LoopKind.Back);
    }

    void Deal(List<Actor> players, Node row, int fromMiddle)
    {
        row.Get<RowLayout>()!.Spacing = new(players.Count switch { 2 => 50, 3 => 40, >= 6 => 25, _ => 30 }, 0);
        for (int i = 0; i < players.Count; i++)
        {
            if (players[i].IsSpectator()) continue;
            var card = mCard.Make(row);
            card.Get<PumbleWarRoleRevealAvatarScript>()!.SetAvatar(players[i]);
            var scale = card.Scale;
            card.Scale = Vector2.Zero;
            int order = fromMiddle < 0 ? i : players.Count - 1 - i;
            card.ScaleTo(scale.X, scale.Y, 0.3f).With(Ease.OutBack).After(0.35f + 0.06f * order);
        }
    }
}
