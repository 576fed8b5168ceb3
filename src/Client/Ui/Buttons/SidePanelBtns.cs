namespace Client;

/// <summary>Sample buttons for sound, settings, shop and leaderboard. Removes all their handlers, so that tapping them does nothing.</summary>
public sealed class SidePanelBtns : Component
{
    [Field] Button mSoundControlBtn = null!;
    [Field] Button mSettingBtn = null!;
    [Field] Button mCartBtn = null!;
    [Field] Button mLeaderBoardBtn = null!;

    protected override void OnFirstFrame()
    {
        mSoundControlBtn.Tapped = null;
        mSettingBtn.Tapped = null;
        mCartBtn.Tapped = null;
        mLeaderBoardBtn.Tapped = null;
    }
}
