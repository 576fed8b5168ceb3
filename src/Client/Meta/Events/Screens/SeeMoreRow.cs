using Client;

namespace QZ_UIScreens;

/// <summary>Last row of a leaderboard's page, with a button that loads the next page.</summary>
public sealed class SeeMoreRow : BaseCellView
{
    [Field] Button mButton = null!;

    public Action? OnTapped { get; set; }

    protected override void OnCreated() => mButton.Tapped += () => OnTapped?.Invoke();
}
