namespace Client;

/// <summary>The way out of a lesson for who knows it all.</summary>
public sealed class PumbleWarTutorial : Component
{
    [Field] Button skipButton = null!;

    public void SkipButtonOnTap() => PWTutorialGameManager.Instance?.SkipButtonOnTap();

    protected override void OnFirstFrame() => skipButton.Tapped += SkipButtonOnTap;
}
