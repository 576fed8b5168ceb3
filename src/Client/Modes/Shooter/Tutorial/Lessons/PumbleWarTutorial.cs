/*
 * Passes taps on the skip button on to the tutorial's game manager.
 */
namespace Client;

/// <summary>The button that skips a tutorial.</summary>
public sealed class PumbleWarTutorial : Component
{
    [Field] Button skipButton = null!;

    /// <summary>
    /// Does nothing while no manager instance exists.
    /// </summary>
    public void SkipButtonOnTap() => PWTutorialGameManager.Instance?.SkipButtonOnTap();

    protected override void OnFirstFrame() => skipButton.Tapped += SkipButtonOnTap;
}
