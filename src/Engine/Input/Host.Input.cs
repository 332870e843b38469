namespace Engine;

public abstract partial class Host
{
    public Input Input => field ??= new Input(this);

    partial void HandleInput() => Input.Step();
}
