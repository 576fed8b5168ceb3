using Api;

namespace Client;

/// <summary>Keeps the daily wheel at hand until it has new spins.</summary>
public sealed class DailySpinner
{
    ISpinner? spinner;

    public SpinnerManager spinnerManager { get; } = new();

    /// <summary>Hears of every wheel that arrives.</summary>
    public Action<bool>? action { get; set; }

    /// <summary>None while a new one is on its way.</summary>
    public ISpinner? GetSpinner(bool force)
    {
        if (!force && spinner != null && !(spinner.CurrentSpinStatus.GetCurrentSpinInfo()?.ResetIn <= Util.CurrentUTCTimestamp)) return spinner;
        spinner = null;
        spinnerManager.GetSpinner(SpinnerType.Dailyspin, fetched =>
        {
            if (fetched == null) return;
            spinner = fetched;
            action?.Invoke(true);
        });
        return spinner;
    }
}
