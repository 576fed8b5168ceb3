using Api;

namespace QZ.Core;

/// <summary>How many spins a wheel has left, and when it has new ones.</summary>
public readonly record struct SpinnerStatus(IReadOnlyList<SpinStatus> Spins)
{
    public SpinStatus? GetFreeSpinInfo() => Find(SpinStatusType.Freespin);
    public SpinStatus? GetAdSpinInfo() => Find(SpinStatusType.Adspin);

    /// <summary>The spins for a clip where the wheel has such, else the free ones.</summary>
    public SpinStatus? GetCurrentSpinInfo() => GetAdSpinInfo() ?? GetFreeSpinInfo();

    /// <summary>When there are new spins for clips; 0 for a wheel without such.</summary>
    public long GetResetTimeStamp() => GetAdSpinInfo()?.ResetIn ?? 0;

    SpinStatus? Find(SpinStatusType type) => Spins.LastOrDefault(spin => spin.Type == type);
}
