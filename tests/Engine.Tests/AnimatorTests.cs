/*
 * Runs an animator on a small tree of nodes, a door with a leaf and a sign, from an animation file
 * written as text. The tests set parameters or triggers, advance the game by fractions of a
 * second, and then look at the state and at the values that the clips changed on the nodes.
 * Another test reads faulty files and checks the error messages.
 */
namespace Engine.Tests;

public sealed class AnimatorTests : IDisposable
{
    /// <summary>
    /// OPEN is the first state and so the initial one. The second Go has no "from", so Knock leads
    /// to OPEN from SWING too.
    /// </summary>
    const string kDoor = """
        <Animations>
          <Clip name="Open" length="0.2">
            <Keys of="Leaf.Scale" at="0 0 0; 0.2 1 1"/><Keys of="Leaf.Tag" at="0 shut; 0.1 ajar"/><Mark at="0.2" call="Sign.Active(no)"/>
          </Clip>
          <Clip name="Swing" length="0.1"><Keys of="Leaf.Angle" at="0 0; 0.1 90"/></Clip>
          <State name="OPEN" clip="Open"/>
          <State name="SWING" clip="Swing" loop="yes" speed="Wind"/>
          <Go from="OPEN" to="SWING" when="Wind above 1; not Locked"/>
          <Go to="OPEN" when="Knock"/>
        </Animations>
        """;

    readonly TestGame mGame = new();
    readonly Node mDoor = new("Door"), mLeaf, mSign;
    readonly Animator mAnimator;

    public AnimatorTests()
    {
        mLeaf = new Node("Leaf", mDoor);
        mSign = new Node("Sign", mDoor);
        mAnimator = mDoor.Add<Animator>();
        mAnimator.Data = AnimatorData.Read("Door", kDoor);
    }

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void An_animation_clip_changes_its_values_and_holds_them_at_its_end()
    {
        Assert.Equal((0f, "shut", "OPEN"), (mLeaf.Scale.X, mLeaf.Tag, mAnimator.State));
        // At 0.12 of 0.2 seconds, the scale is about 0.6. The tag's key at 0.1 has passed, but not
        // the mark at 0.2 that switches the sign off.
        App.Advance(0.12f);
        Assert.Equal("ajar", mLeaf.Tag);
        Assert.InRange(mLeaf.Scale.X, 0.4f, 0.8f);
        Assert.True(mSign.Active);
        App.Advance(0.2f);
        // After 0.32 seconds, more than the clip's length, the time stays at the duration, since
        // OPEN doesn't loop.
        Assert.Equal((1f, false, mAnimator.Duration), (mLeaf.Scale.X, mSign.Active, mAnimator.Time));
    }

    [Fact]
    public void Parameters_and_triggers_lead_from_state_to_state()
    {
        mAnimator.Set("Wind", 2);
        // Both parts of the condition must hold, so the wind of 2 alone doesn't lead to SWING.
        mAnimator.Set("Locked", true);
        App.Advance(0.05f);
        Assert.Equal("OPEN", mAnimator.State);
        mAnimator.Set("Locked", false);
        App.Advance(0.02f);
        Assert.Equal("SWING", mAnimator.State);
        // Without wind, the animator stays in the state to which the trigger leads.
        mAnimator.Trigger("Knock");
        // With a wind still above 1, the animator would go on from OPEN to SWING again.
        mAnimator.Set("Wind", 0);
        App.Advance(0.05f);
        Assert.Equal("OPEN", mAnimator.State);

        // An animator that becomes active again begins with its first state.
        mAnimator.Play("SWING");
        mDoor.Active = false;
        mDoor.Active = true;
        Assert.Equal(("OPEN", 0f), (mAnimator.State, mAnimator.Time));
    }

    [Theory]
    [InlineData("<Clip name='a'/>", "line 1: Clip needs length")]
    [InlineData("<State name='a' clip='b'/>", "there is no clip b")]
    [InlineData("<State name='a'/><Go to='a' when='x over 3'/>", "is no test")]
    public void Errors_in_an_animation_file_are_explained(string inside, string problem) =>
        Assert.Contains(problem, Assert.Throws<FormatException>(() => AnimatorData.Read("x", $"<Animations>{inside}</Animations>")).Message);
}
