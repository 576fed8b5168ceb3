using Api;

namespace QZ.Core;

/// <summary>The spins that a wheel has left, and when it gets new ones.</summary>
public readonly record struct SpinnerStatus(IReadOnlyList<SpinStatus> Spins)
{
    public SpinStatus? GetFreeSpinInfo() => Find(SpinStatusType.Freespin);
    public SpinStatus? GetAdSpinInfo() => Find(SpinStatusType.Adspin);

    /// <summary>The spins for ads if the backend has sent any, otherwise the free ones.</summary>
    public SpinStatus? GetCurrentSpinInfo() => GetAdSpinInfo() ?? GetFreeSpinInfo();

    /// <summary>Unix time in seconds at which there are new spins for ads; 0 if the backend hasn't sent any spins for ads.</summary>
    public long GetResetTimeStamp() => GetAdSpinInfo()?.ResetIn ?? 0;

    SpinStatus? Find(SpinStatusType type) => Spins.LastOrDefault(spin => spin.Type == type);
}
