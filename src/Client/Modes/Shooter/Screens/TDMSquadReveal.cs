using System.Collections;
using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>Introduces a team match: shows who plays with whom.</summary>
public sealed class TDMSquadReveal : RevealScreen
{
    const int kMaxFullSizeCards = 4;
    const float kEndMargin = 0.1f, kMaxScale = 1.06f;
    static readonly Color sBlueCity = Util.GetColor("45B1E7"), sRedCity = Util.GetColor("FB749F");

    [Field] Node mBlueRow = null!;
    [Field] Node mRedRow = null!;
    [Field] Template mCard = null!;
    [Field] Label txt4v4 = null!;
    [Field] Label txt4V4Fade = null!;
    [Field] Label txtBlueTeamName = null!;
    [Field] Label txtRedTeamName = null!;
    [Field] Label txtMumbaiVsDelhi = null!;

    protected override void Fill()
    {
        var squads = Room.Game().FindOne<PumbleWarComp>(Types.PUMBLE_WAR)?.SquadIds ?? [];
        if (squads.Count <= 2)
        {
            ShowTeams(SizeOf(TeamSides.kRed), blueTeam: TeamSides.PlayersOf(Ids.SQUADB), redTeam: TeamSides.PlayersOf(TeamSides.kRed));
        }
        else
        {
            // No match with this screen has more than two squads today. If one had, its players would be dealt to the two
            // teams in turn.
            ShowTeams(squads.Sum(SizeOf) / 2, blueTeam: EverySecond(first: 1), redTeam: EverySecond(first: 0));
        }
        Run(CloseAtTheEnd());
    }

    void ShowTeams(int playersPerTeam, List<Actor> blueTeam, List<Actor> redTeam)
    {
        txt4v4.Text = txt4V4Fade.Text = $"{playersPerTeam}V{playersPerTeam}";
        Echo(txt4V4Fade);
        string points = $"<color=#FFE58A><size=52>{Room.GetWinScoreThreshold()}</size></color>";
        bool areLivesLimited = Game.IsLive;
        txtObjective.Text = areLivesLimited
            ? QZ_UI_Screen_Strings.ELIMINATE_LIVES_ENEMIES
            : string.Format(CultureInfo.InvariantCulture, QZ_UI_Screen_Strings.OBJECTIVE_SCORE_POINTS_TO_WIN, points);

        var (shownBlue, shownRed) = Game.isSwitchTeamColor ? (redTeam, blueTeam) : (blueTeam, redTeam);
        NameTheTeams(amBlue: shownBlue.Exists(player => player.IsMe()), amRed: shownRed.Exists(player => player.IsMe()));
        // The local player's card stands next to the centre: last in the blue row on the left, first in the red row on the right.
        FillRow([.. shownBlue.OrderBy(player => player.IsMe())], mBlueRow);
        FillRow([.. shownRed.OrderBy(player => !player.IsMe())], mRedRow);
    }

    IEnumerator CloseAtTheEnd()
    {
        yield return Wait.Until(() => mTimeline.Time >= mTimeline.Duration - kEndMargin);
        ClosedMySelf();
    }

    static int SizeOf(string squadId) =>
        Room.FindOne(Types.SQUAD, squadId).FindOne<Squad>(Types.SQUAD_COMP) is { } squad ? squad.Players.Count + squad.LeftPlayers.Count : 0;

    static List<Actor> EverySecond(int first) => [.. Room.Players().Where((player, index) => index % 2 == first && !player.IsSpectator())];

    /// <summary>Says which team is the player's. In a Team Rumble, names the cities of both instead.</summary>
    void NameTheTeams(bool amBlue, bool amRed)
    {
        bool isRumble = Game.IsRumbleGameMode();
        txtTeamBattle.Text = NameOfMatch(isRumble ? ScriptLocalization.Get("TEAM RUMBLE") : QZ_UI_Screen_Strings.TEAM_BATTLE);
        Caption(txtMumbaiVsDelhi, isRumble, ScriptLocalization.Get("MUMBAI VS DELHI"));
        if (isRumble)
        {
            NameTheCities();
            return;
        }
        Caption(txtBlueTeamName, amBlue, QZ_UI_Screen_Strings.YOU_ARE_IN_BLUE_TEAM);
        Caption(txtRedTeamName, amRed, QZ_UI_Screen_Strings.YOU_ARE_IN_RED_TEAM);
    }

    void NameTheCities()
    {
        // The blue squad plays for Mumbai, even if the colours are swapped and it is shown in red.
        bool isBlueMumbai = !Game.isSwitchTeamColor;
        Caption(txtBlueTeamName, shown: true, ScriptLocalization.Get(isBlueMumbai ? "MUMBAI" : "DELHI"));
        Caption(txtRedTeamName, shown: true, ScriptLocalization.Get(isBlueMumbai ? "DELHI" : "MUMBAI"));
        txtBlueTeamName.Color = sBlueCity;
        txtRedTeamName.Color = sRedCity;
    }

    static void Caption(Label label, bool shown, string text)
    {
        label.Node.Parent!.Active = shown;
        label.Text = text;
    }

    void FillRow(List<Actor> players, Node row)
    {
        float spacing = players.Count switch { 2 => 50, 3 => 40, >= 6 => 25, _ => 30 };
        row.Get<RowLayout>()!.Spacing = new(spacing, 0);
        row.Scale *= MathF.Min(kMaxScale, (float)kMaxFullSizeCards / Math.Max(1, players.Count));
        for (int i = 0; i < players.Count; i++)
        {
            var card = mCard.Make(row).Get<PumbleWarRoleRevealAvatarScript>()!;
            card.SetAvatar(players[i]);
            card.LookLeft(row == mRedRow);
            // In both rows, the card next to the centre comes last.
            int order = row == mBlueRow ? i : players.Count - 1 - i;
            Deal(card.Node, order);
        }
    }
}
