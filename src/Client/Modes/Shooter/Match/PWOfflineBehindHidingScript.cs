namespace Client;

/// <summary>A bush in the offline arena. Toys notice a player in it only from close up, unless the player shoots.</summary>
public sealed class PWOfflineBehindHidingScript : Component
{
    static GameManager Game => GameManager.GetInstance();

    protected override void OnTriggerEnter(Collider other)
    {
        if (!Game.IsPWTutorial || !IsMine(other)) return;
        Game.IsHidden = true;
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayBeside("Bush_Rustle");
    }

    protected override void OnTriggerLeave(Collider other)
    {
        if (IsMine(other)) Game.IsHidden = false;
    }

    static bool IsMine(Collider other) => other.IsAlive() && other.Node.Get<PWInputController>() is { mainPlayer: true };
}
