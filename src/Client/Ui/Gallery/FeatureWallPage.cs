namespace Client;

/// <summary>Gallery page for the wall of videos, which no screen uses.</summary>
public sealed class FeatureWallPage : Component
{
    [Field] SocialFeatureGridView mWall = null!;
    [Field] List<SocialFeatureData> mVideos = [];

    protected override void OnEnabled() => mWall.LoadData(ScriptLocalization.Get("Featured Streamers"), [.. mVideos]);
}
