using Client;
using Protocol.Rooms;

namespace QZ.Animation;

/// <summary>The characters of a cut scene and their animations.</summary>
public sealed class CutSceneAnimationController : Component
{
    [Field] List<CutSceneCharacter> screenCharacters = [];

    protected override void OnEnabled() => ResetCutScene();

    public void ResetCutScene()
    {
        foreach (var character in screenCharacters)
            if (character.startAnimation.Length > 0)
                character.characterAnimController.SetCharacterStartAnimation(character.startAnimation, character.freezePose, character.loopAnimation);
    }

    public CutSceneCharacter? GetCutSceneCharacter(string characterCode) => screenCharacters.Find(character => character.characterCode == characterCode);

    public CutSceneCharacter? GetMyCutSceneCharacter() => screenCharacters.Find(character => character.isMyPlayer);

    /// <summary>Dresses a character as a player of the match.</summary>
    /// <param name="characterCode">The character for another player. The local player always gets the one that is marked as theirs.</param>
    public void InitCutSceneCharacter(SkeletonData skeletonData, Player? player, bool isMyPlayer, string characterCode)
    {
        var character = isMyPlayer ? GetMyCutSceneCharacter() : GetCutSceneCharacter(characterCode);
        if (character is null) return;
        var figure = character.characterAnimController;
        figure.SetSkeletonDataAsset(skeletonData);
        figure.GetSkeletonGraphic().WearPlain(player);
    }

    /// <param name="code">Character and clip, separated by an underscore: "player_shock".</param>
    public void PlayCutSceneCharacterAnimationWithoutLoop(string code) => Play(code, (figure, clip) => figure.PlayAnimationWithoutLoop(clip));

    /// <inheritdoc cref="PlayCutSceneCharacterAnimationWithoutLoop"/>
    public void PlayCutSceneCharacterAnimationWithLoop(string code) => Play(code, (figure, clip) => figure.PlayAnimationWithLoop(clip));

    void Play(string code, Action<CutSceneCharacterAnimationController, string> play)
    {
        if (code.Split('_') is [var who, var clip, ..] && GetCutSceneCharacter(who) is { } character) play(character.characterAnimController, clip);
    }
}
