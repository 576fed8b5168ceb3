using Maps;

namespace Client;

/// <summary>A battlefield with a base for each team. Everybody sees his own side in blue, and so his base, too.</summary>
public sealed class TeamMapView : MapView
{
    const string kBlue = "_blue", kRed = "_red";

    static readonly string[] sOfTeams = ["common/base_", "common/tent_"];

    protected override MapLayout? Load()
    {
        var map = base.Load();
        return GameManager.GetInstance().isSwitchTeamColor ? map?.Repainted(ChangeSides) : map;
    }

    static string ChangeSides(string art) => !Array.Exists(sOfTeams, start => art.StartsWith(start, StringComparison.Ordinal)) ? art
        : art.Contains(kBlue, StringComparison.Ordinal) ? art.Replace(kBlue, kRed, StringComparison.Ordinal)
        : art.Replace(kRed, kBlue, StringComparison.Ordinal);
}
