namespace QZ.Animation;

public sealed class CutSceneCharacter
{
    public CutSceneCharacterAnimationController characterAnimController = null!;

    /// <summary>Name by which code and animation events refer to the character.</summary>
    public string characterCode = "";
    public bool isMyPlayer;

    /// <summary>Animation at the beginning of the scene; empty for none.</summary>
    public string startAnimation = "";

    /// <summary>True to stop the current animation before the start animation is played.</summary>
    public bool freezePose;
    public bool loopAnimation;
}
