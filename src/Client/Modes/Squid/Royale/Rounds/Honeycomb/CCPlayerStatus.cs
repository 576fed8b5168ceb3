using Protocol.Rooms;

namespace Client;

/// <summary>A message about another player's biscuit, which is finished or broken.</summary>
public sealed class CCPlayerStatus : RoundToast
{
    [Field] Label mName = null!, mStatus = null!;
    [Field] Image mCircleImage = null!, mTriangleImage = null!, mStarImage = null!, mUmbrellaImage = null!;

    public void Initialize(string PlayerName, bool isPass, HoneycombShape shape)
    {
        mName.Text = PlayerName;
        mStatus.Text = ScriptLocalization.Get(isPass ? "PASSED" : "ELIMINATED");
        mStatus.Color = isPass ? SquidColors.Passed : SquidColors.Eliminated;
        mCircleImage.Node.Active = shape == HoneycombShape.CIRCLE;
        mTriangleImage.Node.Active = shape == HoneycombShape.TRIANGLE;
        mStarImage.Node.Active = shape == HoneycombShape.STAR;
        mUmbrellaImage.Node.Active = shape == HoneycombShape.UMBRELLA;
    }
}
