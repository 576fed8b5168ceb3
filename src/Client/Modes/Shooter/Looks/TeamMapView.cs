using Maps;

namespace Client;

/// <summary>A map with a base for each team. If the teams' colours are swapped for the local player, those of the bases are, too.</summary>
public sealed class TeamMapView : MapView
{
    const string kBlue = "_blue", kRed = "_red";

    static readonly string[] sTeamArt = ["common/base_", "common/tent_"];

    protected override MapLayout? Load()
    {
        var map = base.Load();
        return GameManager.GetInstance().isSwitchTeamColor ? map?.Repainted(SwapColor) : map;
    }

    static string SwapColor(string art)
    {
        if (!Array.Exists(sTeamArt, start => art.StartsWith(start, StringComparison.Ordinal))) return art;
        return art.Contains(kBlue, StringComparison.Ordinal)
            ? art.Replace(kBlue, kRed, StringComparison.Ordinal)
            : art.Replace(kRed, kBlue, StringComparison.Ordinal);
    }
}
