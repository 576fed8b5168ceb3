namespace Client;

/// <summary>Aims a grenade: drag the button, or hold its key and point with the mouse; letting go throws.</summary>
public sealed class GrenadeAim : Component
{
    const string kKey = "E";

    [Field] Stick mStick = null!;

    bool mAims;

    protected override void OnFrame()
    {
        if (PWTutorialGameManager.Instance is not { InputManager: var input, mainPlayer: { InputController: { Thrower: { } thrower } me } }) return;
        var way = mStick.Value;
        if (way == Vector2.Zero && Keys.IsDown(kKey) && Camera.Main is { } camera)
            way = thrower.InputFor(camera.ToWorld(Pointer.Main.Position));
        if (way != Vector2.Zero)
        {
            mAims = true;
            input.SetConsumableAim(way);
        }
        else if (mAims)
        {
            mAims = false;
            input.SetAimInputReleased();
        }
    }

    protected override void OnDisabled() => mAims = false;
}
