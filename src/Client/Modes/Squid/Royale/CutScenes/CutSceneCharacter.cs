namespace QZ.Animation;

/// <summary>Somebody who appears in a short scene.</summary>
public sealed class CutSceneCharacter
{
    public CutSceneCharacterAnimationController characterAnimController = null!;

    /// <summary>What calls and the clips' events name him by.</summary>
    public string characterCode = "";
    public bool isMyPlayer;

    /// <summary>Plays whenever the scene begins; empty for none.</summary>
    public string startAnimation = "";
    public bool freezePose, loopAnimation;
}
