using System.Collections;
using QZ_MiniTasks;

namespace JB_MiniTasks.BlindTheCamera;

/// <summary>Mini-game in which the player sprays paint over a camera, or a picture onto a wall.</summary>
public sealed class BL_GameManager : QZMiniTaskBaseDetails
{
    const float kCameraDelay = 0.2f, kCameraTime = 1;
    const string CameraStartAnimation = "camera", CameraGreenIdleAnimation = "camera_green_idle", CameraSprayAnimation = "spray";

    [Field] BL_SprayPaint SprayPaint = null!;
    [Field] SwipeHint mHint = null!;
    [Field] Image TargetImage = null!;
    [Field] List<SprayWallStructure> SprayWall = [];

    /// <summary>The camera that the player has to spray; null if a wall is sprayed instead.</summary>
    [Field] Skeleton? CameraSpine;
    [Field] Sound? CameraSound;

    protected override void OnEnabled()
    {
        SprayPaint.Initialize();
        SprayPaint.OnTouch = mHint.Postpone;
        SprayPaint.CompletedCallback = OnComplete;
        if (SprayWall.Count > 0)
        {
            var wall = SprayWall[App.Random.Next(SprayWall.Count)];
            TargetImage.Sprite = wall.WallImage;
            SprayPaint.TakeCan(wall.SprayParticle);
        }
        if (CameraSpine is not null) Run(InitializeBlindTheCamera(CameraSpine));
    }

    IEnumerator InitializeBlindTheCamera(Skeleton camera)
    {
        // The player can't spray until the camera has woken up.
        var holder = SprayPaint.Node.Parent!;
        holder.Active = false;
        yield return Wait.Seconds(kCameraDelay);
        camera.Play(track: 0, CameraStartAnimation, loop: false);
        QZ_SoundManager.Instance.PlayAudioClip(CameraSound, shouldUseSecondAudioSource: true);
        yield return Wait.Seconds(kCameraTime);
        camera.Play(track: 0, CameraGreenIdleAnimation, loop: true);
        holder.Active = true;
    }

    void OnComplete()
    {
        CameraSpine?.Play(track: 0, CameraSprayAnimation, loop: false);
        Host.EndMiniTask(delay: 1);
    }
}
