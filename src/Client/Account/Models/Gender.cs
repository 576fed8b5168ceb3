namespace Client;

/// <summary>A player's gender. Messages carry the number unchanged, although <see cref="Api.Gender"/> numbers its values differently.</summary>
public enum Gender
{
    Male = 0,
    Female = 1,
    Others = 2,
}
