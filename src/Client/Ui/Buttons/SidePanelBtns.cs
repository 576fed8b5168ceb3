namespace Client;

/// <summary>Sound, settings, shop and ranks side by side, for show: what others hang on their taps is taken off.</summary>
public sealed class SidePanelBtns : Component
{
    [Field] Button mSoundControlBtn = null!;
    [Field] Button mSettingBtn = null!;
    [Field] Button mCartBtn = null!;
    [Field] Button mLeaderBoardBtn = null!;

    protected override void OnFirstFrame() => mSoundControlBtn.Tapped = mSettingBtn.Tapped = mCartBtn.Tapped = mLeaderBoardBtn.Tapped = null;
}
