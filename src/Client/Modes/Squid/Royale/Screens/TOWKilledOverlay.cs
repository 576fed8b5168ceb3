using Protocol.Rooms;

namespace Client;

/// <summary>The overlay for players whose team has lost the tug of war. The tower has the colour of the team.</summary>
public sealed class TOWKilledOverlay : SRKilledOverlay
{
    /// <summary>Speed of the animation, slow enough for the text to be read.</summary>
    const float kFallSpeed = 0.5f;

    [Field] Node mPlatformContainer = null!;
    [Field] List<Image> mPlatforms = [];
    [Field] Sprite sptGreen = null!;
    [Field] Label PlayerNameTxt = null!;

    protected override void ShowOverlay(Player inPlayer, float autoCloseTime)
    {
        base.ShowOverlay(inPlayer, autoCloseTime);
        PlayerGraphic.Speed = kFallSpeed;
        bool isRed = inPlayer.Team == Player.RED_TEAM;
        PlayerNameTxt.Text = ScriptLocalization.Get(isRed ? "TEAM RED HAS LOST" : "TEAM GREEN HAS LOST");
        // The template shows the tower of the red team.
        if (isRed) return;
        mPlatformContainer.Scale = new(-1, 1);
        mPlatformContainer.Position = mPlatformContainer.Position with { X = -mPlatformContainer.Position.X };
        foreach (var block in mPlatforms) block.Sprite = sptGreen;
    }
}
