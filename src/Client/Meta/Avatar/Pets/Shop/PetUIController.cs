using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows a pet on a screen.</summary>
public sealed class PetUIController : Component
{
    const string kIdle = "idle", kHappy = "happy";
    const float kSquashScale = 0.85f, kSquashTime = 0.25f, kHopTime = 0.3f;

    static readonly Color sSilhouetteColor = new(0, 0, 0);

    [Field] Skeleton petAnim = null!;

    /// <summary>Vertical position of pets that walk. Those that fly are at <see cref="yOffsetPos"/>.</summary>
    [Field] float yOriginPos;
    [Field] float yOffsetPos;

    PetData? petData;

    /// <summary>Shows a pet, or nothing if there is none. Without <paramref name="isKnown"/>, only a black silhouette is visible.</summary>
    public void Show(PetData? pet, bool isKnown = true)
    {
        petData = pet is { IsSupportedByClient: true } ? pet : null;
        petAnim.Node.Active = petData != null;
        if (petData == null) return;
        petAnim.Color = isKnown ? Color.White : sSilhouetteColor;
        PlayPetAnimation(kIdle, loop: true);
        ChangeRectPos(petData.Flies);
    }

    /// <summary>Shows the pet that a player has equipped.</summary>
    public void ShowPetOf(Player? owner, string animationKey)
    {
        Show(GameManager.GetInstance().PlayerPetManager?.GetPet(owner?.Avatar?.Pet));
        PlayPetAnimation(animationKey, loop: true);
    }

    /// <summary>
    /// Makes the pet appear if the player is the local one. The pets of others stay hidden: where several players stand in a row, nobody could tell which pet
    /// belongs to whom.
    /// </summary>
    public void ShowOwnPet(Player player, string animationKey)
    {
        ShowPetOf(player.IsMe ? player : null, animationKey);
        petAnim.Node.Scale = Vector2.Zero;
        petAnim.Node.ScaleTo(1, 1, kHopTime).With(Ease.OutBack);
    }

    public void PlayPetAnimation(string animationKey, bool loop)
    {
        if (petData != null) petAnim.Dress(petData, animationKey, loop);
    }

    /// <summary>Plays the pet's happy sound and animation.</summary>
    public void Cheer()
    {
        if (petData == null) return;
        PlaySound("Happy");
        petAnim.Play(track: 0, petAnim.ClipFor(petData, kHappy), loop: false);
        petAnim.Queue(track: 0, petAnim.ClipFor(petData, kIdle), loop: true);
        Tween.StopAll(petAnim.Node);
        petAnim.Node.Scale = new(1, kSquashScale);
        petAnim.Node.ScaleTo(1, 1, kSquashTime).With(Ease.OutBack);
    }

    /// <param name="mood">Happy, Sad or Bark.</param>
    public void PlaySound(string mood)
    {
        if (petData != null) QZ_SoundManager.Instance.PlayAudioClip(PetLook.VoiceOf(petData, mood));
    }

    /// <summary>Raises a pet that flies, and lowers one that walks. The shadow stays on the ground. Does nothing if the template has only one height.</summary>
    void ChangeRectPos(bool flies)
    {
        if (yOriginPos == yOffsetPos) return;
        float height = flies ? yOffsetPos : yOriginPos;
        petAnim.Rect.Position = petAnim.Rect.Position with { Y = height };
        if (petAnim.Bone("ground") is not { } shadow) return;
        // Converted from units of the screen to those of the skeleton.
        float shadowOffset = (yOriginPos - height) * petAnim.Data!.Height / petAnim.Height;
        shadow.Position = new(0, shadowOffset);
    }
}
