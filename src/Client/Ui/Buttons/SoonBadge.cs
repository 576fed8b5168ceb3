using Protocol.Rooms;

namespace Client;

/// <summary>Says on a button that its screen or its modes are still to come; it is gone once the screen or one of the modes is there.</summary>
public sealed class SoonBadge : Component
{
    [Field] string mScreen = "";
    [Field] List<GameMode> mModes = [];

    protected override void OnFirstFrame() => Node.Active = (mScreen == "" || !UIManager.Exists(mScreen)) && mModes.TrueForAll(IsComingSoon);

    static bool IsComingSoon(GameMode mode) =>
        GameManager.GetInstance().configData is not { } config || config.featureData.GetFeatureDataForMode(mode, true) is not { } feature
        || GameModeScreen.CheckIsModeAvaiable(config, mode, feature, true).LockedBy == ModeLockType.eComingSoon;
}
