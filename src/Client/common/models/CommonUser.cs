namespace common.models;

public abstract class CommonUser
{
    private int m_user_id;

    /// <summary>0 means no user.</summary>
    public int GetID() => m_user_id;

    public void SetID(int id) => m_user_id = id;
}
