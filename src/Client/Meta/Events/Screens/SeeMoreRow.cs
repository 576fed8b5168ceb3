using Client;

namespace QZ_UIScreens;

/// <summary>The last row of a page: it fetches the next one.</summary>
public sealed class SeeMoreRow : BaseCellView
{
    [Field] Button mButton = null!;

    public Action? OnTapped { get; set; }

    protected override void OnCreated() => mButton.Tapped += () => OnTapped?.Invoke();
}
