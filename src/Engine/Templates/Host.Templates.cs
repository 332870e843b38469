namespace Engine;

public abstract partial class Host
{
    /// <summary>The screens by name: those that lie beside the program, and what is added.</summary>
    public Templates Templates => Services.Get(() => new Templates(this, Path.Combine(AppContext.BaseDirectory, "content")));
}
