using Api;

namespace Client;

/// <summary>How many spins a wheel has left, and when it has new ones.</summary>
public readonly record struct SpinnerStatus(IReadOnlyList<SpinStatus> Spins)
{
    /// <summary>The spins for a clip where the wheel has such, else the free ones.</summary>
    public SpinStatus? GetCurrentSpinInfo() => Spins.LastOrDefault(spin => spin.Type == SpinStatusType.Adspin) ?? Spins.LastOrDefault(spin => spin.Type == SpinStatusType.Freespin);
}
