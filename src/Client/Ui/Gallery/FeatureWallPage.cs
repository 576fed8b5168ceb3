namespace Client;

/// <summary>The page of the gallery that shows videos as a wall; no screen has room for one.</summary>
public sealed class FeatureWallPage : Component
{
    [Field] SocialFeatureGridView mWall = null!;
    [Field] List<SocialFeatureData> mVideos = [];

    protected override void OnEnabled() => mWall.LoadData(ScriptLocalization.Get("Featured Streamers"), [.. mVideos]);
}
